import ".."

CounterWindow {
    bill: "lunch"
    steps: ["press F8", "sees SR-001 · ₹921 · payment pending", "seesNo SR-001 · ₹921 · payment pending"]
}
