/*
 * Sends photos of a menu to the cloud account and reads back the scan made of them. scanMenu
 * creates the scan, uploads the photos one after another and starts the reading only when all are
 * there; if that fails or is called off, it closes the scan. menuScan and latestMenuScan fetch its
 * state afterwards. Replies become a MenuScan through fromJson, which insists on the id and fills
 * in defaults for the rest.
 */
#include "features/menu/menu_scan.h"
#include "core/async/async.h"
#include "core/network/api_client.h"
#include <algorithm>

namespace {

ScanStatus statusFrom(const QString &name)
{
    // In the order of ScanStatus, as the position is cast to it. An unknown word becomes Failed,
    // which isWorking doesn't count as in progress.
    static const QStringList names{"photos", "queued", "reading", "done", "failed", "closed"};
    const qsizetype place = names.indexOf(name);
    return place < 0 ? ScanStatus::Failed : ScanStatus(place);
}

QString pathOf(const MenuScans &scans, const QString &rest = {})
{
    return "/v1/restaurants/" + scans.restaurantId + "/menu-scans" + rest;
}

// Takes a pair such as ["Half", 180]: a text, then a whole number. Anything else gives nothing.
std::optional<ImportSize> sizeFrom(const Json &value)
{
    const JsonArray &pair = elementsOf(&value);
    const auto label = pair.size() == 2 ? textOf(pair[0]) : std::nullopt;
    const auto price = label ? wholeOf(pair[1]) : std::nullopt;
    return price ? std::optional(ImportSize{*label, *price}) : std::nullopt;
}

// Gives nothing only for a value that is no object. Missing fields get defaults instead, so a dish
// without a readable price remains as a row with price 0.
std::optional<ImportRow> rowFrom(const Json &value)
{
    const JsonObject *item = value.if_object();
    if (!item)
        return std::nullopt;
    ImportRow row{
        .category = textAt(*item, "c").value_or(QStringLiteral("Menu")),
        .name = textAt(*item, "n").value_or(QString()),
        .price = wholeAt(*item, "p").value_or(0),
        .foodType = foodTypeFromCode(textAt(*item, "t").value_or(QString())),
        .sizes = readEach(elementsOf(item->if_contains("s")), sizeFrom),
        .unsure = flagAt(*item, "u"),
        .printedAs = textAt(*item, "o"),
    };
    // A single size is no choice. Elsewhere, too, only two or more make a row one with sizes.
    if (row.sizes.size() < 2)
        row.sizes.clear();
    return row;
}

// A short loss of the connection is waited for, once.
Task<> sendPhoto(MenuScans scans, QString path, QByteArray jpeg)
{
    // The flag carries the reason out of the handler, because C++ allows no co_await inside a
    // catch. Only a lost connection waits the two seconds; a timeout is tried again at once, and
    // other errors go straight to the caller.
    bool isOffline = false;
    try {
        co_await scans.api->putBytes(path, jpeg);
        co_return;
    } catch (const NetworkException &) {
        isOffline = true;
    } catch (const TimeoutAppException &) {
    }
    if (isOffline)
        co_await pause(2000);
    // Outside the try: a second failure reaches the caller.
    co_await scans.api->putBytes(path, jpeg);
}

Task<MenuScan> sendAll(MenuScans scans, QString id, QList<QByteArray> jpegs, std::function<bool(int)> sent)
{
    for (int i = 0; i < jpegs.size(); ++i) {
        // Paths count from 0 and `sent` from 1: of three photos the last goes to photos/2, and
        // then `sent` hears 3. It is asked after the last one as well, so even then it can keep
        // the reading from starting.
        co_await sendPhoto(scans, pathOf(scans, '/' + id + "/photos/" + QString::number(i)), jpegs[i]);
        if (!sent(i + 1))
            throw AppException("The photos were not sent.");
    }
    const JsonObject reply = co_await scans.api->post(pathOf(scans, '/' + id + "/start"));
    co_return MenuScan::fromJson(needObject(reply, "scan"));
}

}

MenuScan MenuScan::fromJson(const JsonObject &json)
{
    const JsonObject &result = groupAt(json, "result");
    // Before there is a result, the photos and rows are simply empty. Each entry of "photos"
    // yields a quality, Ok if unreadable, so that the list keeps its places beside the photos.
    return {
        .id = needText(json, "id"),
        .status = statusFrom(textAt(json, "status").value_or(QString())),
        .photos = wholeAt(json, "photos").value_or(0),
        .createdAt = wholeAt(json, "createdAt").value_or(0),
        .error = textAt(json, "error"),
        .message = textAt(json, "message"),
        .gst = textAt(result, "gst").value_or(QStringLiteral("not_shown")),
        .qualities = readEach(elementsOf(result.if_contains("photos")),
                              [](const Json &value) { return std::optional(photoQualityFromCode(textOf(value).value_or(QString()))); }),
        .rows = readEach(elementsOf(result.if_contains("items")), rowFrom),
    };
}

bool MenuScan::retakeHelps() const
{
    // Without an error code this looks for an empty text, which isn't in the list.
    return QStringList{"unclear", "not-menu", "no-dishes"}.contains(error.value_or(QString()));
}

Task<MenuScan> scanMenu(MenuScans scans, QList<QByteArray> jpegs, std::function<bool(int)> sent)
{
    // Outside the try, since there is no scan to close until this has succeeded.
    const JsonObject made = co_await scans.api->post(pathOf(scans), JsonObject{{"photos", qint64(jpegs.size())}});
    const QString id = needText(made, "id");
    try {
        co_return co_await sendAll(scans, id, jpegs, sent);
    } catch (...) {
        // Launched and not awaited, as a handler can't co_await; the original error goes on to the
        // caller without waiting for the close.
        launch("menu scan", closeMenuScan(scans, id));         // else it would wait for its photos for days
        throw;
    }
}

Task<MenuScan> menuScan(MenuScans scans, QString id)
{
    const JsonObject reply = co_await scans.api->get(pathOf(scans, '/' + id));
    co_return MenuScan::fromJson(needObject(reply, "scan"));
}

Task<std::optional<MenuScan>> latestMenuScan(MenuScans scans)
{
    const JsonObject reply = co_await scans.api->get(pathOf(scans, QStringLiteral("/latest")));
    const JsonObject *scan = objectAt(reply, "scan");
    co_return scan ? std::optional(MenuScan::fromJson(*scan)) : std::nullopt;
}

// Swallows every error, so that scanMenu can launch it while already failing and nobody has to
// handle a second one.
Task<> closeMenuScan(MenuScans scans, QString id)
{
    try {
        co_await scans.api->post(pathOf(scans, '/' + id + "/close"));
    } catch (...) {                                            // it can be dismissed later
    }
}
