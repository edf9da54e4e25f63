// What kind of account is new.
import ".."

TouchShot { screen: "AccountsPage"; steps: ["tap Add account"] }
