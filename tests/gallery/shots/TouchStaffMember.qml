import ".."

TouchShot {
    screen: "StaffMemberPage"
    properties: ({restaurantId: "26SPCRTE01", member: {id: "p1", name: "Farah Shaikh", role: "cashier", perms: ["bill", "bill.discount", "customers", "day"], joinedAt: 1762000000, also: "", elsewhere: []}})
}
