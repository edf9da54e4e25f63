import ".."

TouchShot {
    screen: "StaffJoinPage"
    properties: ({code: "K7M2"})
}
