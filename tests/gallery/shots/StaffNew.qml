import ".."

ShellWindow { place: "staff"; steps: ["click Add staff", "fill Full name: Om Prakash", "click Delivery"] }
