/*
 * Reads what people type as a printer's address, and guesses from class and name what a Bluetooth
 * device is. networkAddress only splits the text and accepts anything; cleanNetworkAddress builds
 * on it and decides whether the result can be used.
 */
#include "features/printing/printer_address.h"
#include <QRegularExpression>
#include <QStringList>
#include <algorithm>

namespace {

bool matches(const char *pattern, const QString &text)
{
    return QRegularExpression(QLatin1String(pattern)).match(text).hasMatch();
}

// Letters would pass as 0, so the caller has to make sure first that there are only digits and
// dots.
bool isIpAddress(const QString &host)
{
    const QStringList parts = host.split(u'.');
    const auto isPart = [](const QString &part) { return !part.isEmpty() && part.size() <= 3 && part.toInt() <= 255; };
    return parts.size() == 4 && std::ranges::all_of(parts, isPart);
}

std::optional<DeviceType> typeByClass(quint32 classOfDevice)
{
    // The mask keeps the major class and drops the bits around it: 0x240404 becomes 0x400.
    switch (classOfDevice & 0x1F00) {
    case 0x600: return DeviceType::Printer;
    case 0x400: return classOfDevice == 0x420 ? DeviceType::Car : DeviceType::Audio;
    case 0x200: return DeviceType::Phone;
    case 0x100: return DeviceType::Computer;
    case 0x700: return DeviceType::Watch;
    case 0x500: return DeviceType::Input;
    default: return std::nullopt;
    }
}

}

NetworkAddress networkAddress(const QString &text)
{
    NetworkAddress address{.host = text.trimmed()};
    const qsizetype colon = address.host.lastIndexOf(u':');
    bool isPort = false;
    // Without a number after the colon the whole text stays the host, with the default port.
    const int port = colon > 0 ? address.host.mid(colon + 1).trimmed().toInt(&isPort) : 0;
    if (isPort)
        address = {.host = address.host.first(colon).trimmed(), .port = port};
    static const QRegularExpression otherSign(QStringLiteral("^(\\d{1,3}(?:\\.\\d{1,3}){3})\\s*[.,;\\s]\\s*(\\d{1,5})\\z"));
    if (const auto typed = otherSign.match(address.host); typed.hasMatch())
        return {.host = typed.captured(1), .port = typed.captured(2).toInt()};
    return address;
}

std::optional<QString> cleanNetworkAddress(const QString &text)
{
    const auto [host, port] = networkAddress(text);
    if (port < 1 || port > 65535 || !matches("^[A-Za-z0-9]([A-Za-z0-9_.-]*[A-Za-z0-9])?\\z", host))
        return std::nullopt;
    // "192.168.1" would pass as a host name, but digits and dots alone have to be a full IP
    // address.
    if (matches("^[0-9.]+\\z", host) && !isIpAddress(host))
        return std::nullopt;
    return host + ':' + QString::number(port);
}

DeviceType bluetoothDeviceType(const QString &name, quint32 classOfDevice)
{
    const auto byClass = typeByClass(classOfDevice);
    // An input device isn't settled yet: its name may still say that it is a printer. If not, the
    // class decides after all.
    if (byClass && byClass != DeviceType::Input)
        return *byClass;
    const QString lower = name.toLower();
    // Tested before the other names, so a name that fits several lists is a printer.
    if (matches("print|thermal|receipt|\\bpos|mtp|mpt|rpp|ptp|xp-|xprinter|gprinter|rongta|bixolon|epson|tvs|zjiang|\\bzj|sunmi|goojprt|hoin|munbyn|"
                "^(bt|mp|tp|pt)[-_ ]?\\d|innerprinter", lower))
        return DeviceType::Printer;
    if (byClass)
        return *byClass;
    if (matches("bud|pods|headphone|headset|earphone|speaker|sound|audio|jbl|boat|rockerz|airdopes|bose|sony wh|sony wf|noise|neckband", lower))
        return DeviceType::Audio;
    if (matches("watch|band\\b|fit\\b", lower))
        return DeviceType::Watch;
    return matches("\\bcar\\b|carkit", lower) ? DeviceType::Car : DeviceType::Other;
}
