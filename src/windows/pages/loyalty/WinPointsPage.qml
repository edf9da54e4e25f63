pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Windows

// All that has happened to a customer's points.
FocusScope {
    id: page
    required property string restaurantId
    required property string customerId
    property PointsController points: PointsController {
        restaurantId: page.restaurantId
        customerId: page.customerId
    }
    WinBoard {
        anchors.fill: parent
        focus: true
        maximumWidth: 840
        title: "Points history"
        subtitle: page.points.name
        actions: IconButton { icon.name: Icons.refresh; text: "Refresh"; onClicked: page.points.load() }
        onContentYChanged: if (contentHeight - height - contentY < 400) page.points.history.reached()
        Column {
            width: parent.width
            spacing: Space.small
            WinChips {
                filters: true
                options: page.points.kinds
                selected: page.points.kind
                onChanged: kind => page.points.kind = kind
            }
            WinChips {
                filters: true
                options: page.points.period.options
                selected: page.points.period.chosen
                onChanged: period => page.points.period.choose(period)
            }
        }
        WinFigures {
            alike: true
            figures: page.points.totals
        }
        WinCard {
            width: parent.width
            padding: Space.large
            contentItem: Column {
                Column {
                    x: -Space.small
                    width: parent.width + 2 * Space.small
                    Repeater {
                        model: page.points.entries
                        LedgerRow {
                            required entry
                            required heading
                            enabled: false       // there is no more to know about it
                        }
                    }
                }
                HistoryFoot {
                    history: page.points.history
                    whyEmpty: page.points.whyEmpty
                }
            }
        }
    }
}
