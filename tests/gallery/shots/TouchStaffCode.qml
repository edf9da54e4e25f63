import ".."

TouchShot {
    varies: true
    screen: "StaffPage"
    steps: ["tap Add staff", "fill Their name: Om Prakash", "tap Cashier", "tap Make join code", "sees Om Prakash’s code"]
}
