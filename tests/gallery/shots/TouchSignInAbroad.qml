import ".."

// Where no Indian number is expected.
TouchShot {
    screen: "SignInPage"
    properties: ({})
}
