// After a month: money for a delivery before it leaves.
import ".."

TouchShot {
    screen: "DeliveriesPage"
    onReady: page => {
        const rows = page.board.out.rowCount() > 0 ? page.board.out : page.board.kitchen
        page.board.requestPayment(rows.data(rows.index(0, 0), 256).id)
    }
}
