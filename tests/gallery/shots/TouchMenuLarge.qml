import ".."

// Long words stay whole, also in large text.
TouchShot { textScale: 1.3; low: true; bill: "lunch" }
