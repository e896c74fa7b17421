/** Whether this is a service desk browser. Those get no phone app prompt and cannot invite coworkers. */
export const isSpecialAgent = (cookie = document.cookie) => /(^|; )special_agent=[^;]/.test(cookie)
