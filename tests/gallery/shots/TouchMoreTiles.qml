import QtQuick
import Tillora.Pages
import Tillora.Touch
import ".."

// The main areas, once all of them are there.
TouchCanvas {
    Place {
        id: place
        anchors.fill: parent
        home: HomeController {}
        title: "More"
        MainTiles {
            columns: place.width >= Fit.medium ? 5 : 3
            rows: [["Menu", "menu", "Dishes, categories, prices"], ["Staff", "staff"], ["QR menu", "qr"], ["Inventory", "inventory"], ["Accounts", "accounts"],
                   ["Expenses", "expenses"], ["Printers", "printer"], ["Outlets", "store"]].map(row => ({text: row[0], icon: row[1], detail: row[2] ?? "", page: ""}))
        }
    }
}
