pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// Devices that keep each other up to date over the Wi-Fi. Whoever waits to be let in comes first.
Page {
    id: page
    required property string restaurantId
    property NetworkController lan: NetworkController { restaurantId: page.restaurantId }
    readonly property var status: lan.status
    readonly property var peers: lan.peers
    readonly property var wall: lan.firewall
    readonly property bool busy: lan.joining || lan.switching !== ""
    title: "Local network"
    tinted: true

    ScrollPane {
        anchors.fill: parent
        visible: page.lan.ready
        margin: Fit.margin(width)
        above: Space.medium
        below: Space.large
        spacing: Space.medium
        Repeater {
            model: page.lan.joins
            JoinRequestCard {
                required property var modelData
                title: modelData.title
                text: modelData.text
                onAnswered: isAllowed => page.lan.answer(modelData.requestId, isAllowed)
            }
        }
        StateCard {
            iconName: page.status.tone === Tint.Success ? Icons.success : Icons.network
            text: page.status.title
            detail: {
                const text = page.status.text !== "" ? page.status.text
                    : "Bills, KOTs and tables can reach every device on your Wi-Fi, even with the internet down. One device is the host; the others join it."
                return page.lan.waiting === "" ? text : `${text}\n${page.lan.waiting}`
            }
            tone: page.status.tone
        }
        Card {
            visible: page.lan.role === "off"
            title: "Join a host"
            Caption {
                width: parent.width
                bottomPadding: Space.medium
                text: "Waiters’ phones, the kitchen screen, a second till"
            }
            StepList { steps: ["On the counter device, turn on <b>Use as host</b>", "Pick it below", "Tap <b>Allow</b> on the host"] }
            Item { width: 1; height: Space.medium }
            Caption {
                width: parent.width
                text: page.lan.found.length > 0 ? "Hosts on this Wi-Fi" : "Searching… no host found yet"
                bottomPadding: Space.small
            }
            FoundHosts { lan: page.lan; enabled: !page.busy }
            Item { width: 1; height: Space.small }
            Button {
                width: parent.width
                enabled: !page.busy
                text: "Type code"
                onClicked: page.lan.typeCode()
            }
        }
        Box {
            visible: page.lan.mayHost
            SwitchRow {
                text: "Use as host"
                help: page.lan.switching !== "" ? page.lan.switching : "The counter till or tablet that stays on"
                value: page.lan.hosts
                enabled: page.lan.switching === ""
                onChanged: value => page.lan.setHosting(value)
            }
        }
        Caption {
            width: parent.width
            visible: page.lan.mayHost && page.lan.role === "off"
            wrapMode: Text.Wrap
            text: "Turn on to show a code here. Waiters’ phones and the kitchen screen scan it, or pick this device from their list, to join."
        }
        Card {
            visible: page.lan.role === "host" && page.lan.switching === ""
            title: "Add other devices"
            StepList { steps: ["On the other device, open <b>More → Local network</b>", "Pick this host, or scan the code below", "Tap <b>Allow</b> when it asks here"] }
            Item { width: 1; height: Space.medium }
            Label {
                width: parent.width
                visible: page.lan.code === ""
                wrapMode: Text.Wrap
                text: "This device has no Wi-Fi or network address. Connect it to the restaurant’s Wi-Fi or LAN."
            }
            Rectangle {
                anchors.horizontalCenter: parent.horizontalCenter
                width: 196
                height: 196
                visible: page.lan.code !== ""
                radius: Size.radius
                color: "white"
                border.color: Colors.line
                QrPicture {
                    anchors { fill: parent; margins: 10 }
                    text: page.lan.code
                    Accessible.role: Accessible.Graphic
                    Accessible.name: "Host code"
                }
            }
            Row {
                id: codes
                width: parent.width
                topPadding: Space.medium
                spacing: Space.small
                visible: page.lan.code !== ""
                Button { width: (codes.width - 8) / 2; text: "New code"; onClicked: page.lan.renewCode() }
                Button { width: (codes.width - 8) / 2; icon.name: Icons.copy; text: "Copy code"; onClicked: Clipboard.copy(page, "Host code", page.lan.code) }
            }
        }
        Card {
            visible: page.lan.role === "host" && page.peers.length > 0
            title: "Connected"
            DataLines { lines: page.peers.map(peer => ({text: peer.name, value: "", detail: peer.address})) }
        }
        Card {
            visible: page.lan.role === "host" && page.wall.title !== undefined
            title: page.wall.title ?? ""
            Label { width: parent.width; visible: text !== ""; wrapMode: Text.Wrap; text: page.wall.problem ?? "" }
            Item { width: 1; height: Space.small }
            Button {
                width: parent.width
                enabled: !(page.wall.busy ?? false)
                text: page.wall.problem ? page.wall.action : "Check again"
                onClicked: page.wall.problem ? page.lan.openFirewall() : page.lan.refresh()
            }
        }
        Card {
            visible: page.lan.role === "joined" && page.lan.found.length > 0
            title: "Hosts on this Wi-Fi"
            FoundHosts { lan: page.lan; enabled: !page.busy }
        }
        Card {
            visible: page.lan.role === "joined"
            title: page.lan.host
            Caption {
                width: parent.width
                bottomPadding: Space.medium
                text: page.status.tone === Tint.Success ? "Joined host" : "Joined host · not reachable"
            }
            Row {
                id: link
                width: parent.width
                spacing: Space.small
                Button { width: (link.width - 8) / 2; danger: true; text: "Disconnect"; onClicked: page.lan.disconnectFromHost() }
                Button { width: (link.width - 8) / 2; text: "Type a code"; onClicked: page.lan.typeCode() }
            }
        }
        Card {
            title: "Not connecting? Check these"
            Repeater {
                model: page.lan.tips
                Remark {
                    required property string modelData
                    height: implicitHeight + 8
                    iconName: Icons.check
                    text: modelData
                    ink: Colors.inkSoft
                }
            }
        }
    }
}
