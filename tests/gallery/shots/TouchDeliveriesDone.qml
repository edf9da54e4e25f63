// After a month: what was delivered today.
import ".."

TouchShot { screen: "DeliveriesPage"; onReady: page => page.board.stage = "done" }
