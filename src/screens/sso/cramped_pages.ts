/** Lets the pages of a certain provider scroll on a phone. Their height comes back when the form is sent for the first time. */
export const UNCRAMP_PAGE = `(() => {
  const page = document.getElementById("login-page");
  if (page) {
    page.style.backgroundRepeat = "repeat-y";
  }
  const submit = document.getElementById("user_submit");
  const fit = () => {
    const body = document.getElementById("body-main");
    if (body) {
      body.style.height = "auto";
      body.style.margin = "10px 0";
    }
    submit?.removeEventListener("click", fit);
  };
  fit();
  submit?.addEventListener("click", fit);
})(); true;`;
