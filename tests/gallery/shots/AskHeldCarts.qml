import ".."

CounterWindow {
    bill: "lunch"
    steps: ["click Save for later", "sees Cart saved for later", "seesNo Cart saved for later", "click Saved carts"]
}
