import ".."

// A switch has taken others along.
TouchShot {
    screen: "StaffPage"
    steps: ["tap Add staff", "fill Their name: Om Prakash", "tap Cashier", "tap Customize what they can do", "tap Clear all", "tap Give discounts"]
}
