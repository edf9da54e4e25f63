import ".."

// Somebody new: what happens next, and what they will be able to do.
TouchShot {
    screen: "StaffPage"
    steps: ["tap Add staff", "fill Their name: Om Prakash", "tap Cashier"]
}
