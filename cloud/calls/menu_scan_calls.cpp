// Reads menus from photos, or plays it: after a while there are dishes, whatever is on the photos. Those that can't be made out,
// and those that are dark or blurred, are told as a reader would.
#include "cloud/routes.h"
#include "core/ids.h"
#include "features/menu/menu_photo.h"
#include <QCryptographicHash>

namespace cloud {

namespace {

// A row goes through its life by two columns: started stays 0 until the photos are complete, then
// holds the time, and closed turns 1 at the end. No status is stored; jsonOf works it out.
const Tables scans("CREATE TABLE IF NOT EXISTS menu_scans (id TEXT PRIMARY KEY, restaurant TEXT NOT NULL, photos INTEGER NOT NULL, created INTEGER NOT NULL,"
                   " started INTEGER NOT NULL DEFAULT 0, closed INTEGER NOT NULL DEFAULT 0)");
// One row for each place of a scan, so a photo taken again replaces the earlier one. Only the hash
// and the judged quality are kept here, not the picture.
const Tables photos("CREATE TABLE IF NOT EXISTS menu_scan_photos (scan TEXT NOT NULL, place INTEGER NOT NULL, hash TEXT NOT NULL, quality TEXT NOT NULL,"
                    " PRIMARY KEY (scan, place))");

// The first two count from the start of the scan, not from each other: at 1999 ms it is queued,
// from 2000 to 8999 ms it is being read, and from 9000 ms there is a result. The last is seven
// days, counted from when the scan was created.
constexpr qint64 inQueue = 2000, untilRead = 9000, kept = 7LL * 24 * 3600 * 1000;    // milliseconds
constexpr int mostPhotos = 6;

struct Scan {
    QString id;
    qint64 photos, created, started;
    bool closed;
};

// Reads columns by position, so both queries that use it must select id, photos, created, started
// and closed in this order.
Scan scanFrom(SQLite::Statement &row)
{
    return {QString::fromStdString(row.getColumn(0).getString()), row.getColumn(1).getInt64(), row.getColumn(2).getInt64(), row.getColumn(3).getInt64(), row.getColumn(4).getInt() != 0};
}

// Asks for the restaurant as well as the id, so a scan of another restaurant gets the same 404 as
// one that does not exist.
Scan scanOf(Call &call)
{
    const auto scan = firstRow(call.tx, "SELECT id, photos, created, started, closed FROM menu_scans WHERE id = ? AND restaurant = ?", scanFrom, call.parts[0], call.restaurant.id);
    if (!scan)
        throw ApiException(404, "not-found", "This scan is no longer there. Take the photos again.");
    return *scan;
}

// Gives one quality for each photo that has arrived, in order of place. The first of several equal
// photos keeps its own quality and the later ones become "repeat": hashes A, B, A, all of good
// quality, give ok, ok, repeat.
QStringList qualitiesOf(Tx &tx, const Scan &scan)
{
    QStringList qualities, seen;
    tx.each("SELECT hash, quality FROM menu_scan_photos WHERE scan = ? ORDER BY place", [&](SQLite::Statement &row) {
        const QString hash = QString::fromStdString(row.getColumn(0).getString());
        qualities << (seen.contains(hash) ? QStringLiteral("repeat") : QString::fromStdString(row.getColumn(1).getString()));
        seen << hash;
    }, scan.id);
    return qualities;
}

// What is printed on the page at this place.
JsonArray dishesOn(int page, bool isClear)
{
    // The pages go round by place: place 0 and place 3 both show the starters, because 3 % 3 is 0.
    static const QList<const char *> pages{
        R"([{"c":"Starters","n":"Paneer Tikka","p":26000,"t":"v"},{"c":"Starters","n":"Chicken 65","p":28000,"t":"n"},{"c":"Starters","n":"Crispy Corn","p":21000,"t":"v","o":"Cripsy Corn"},
            {"c":"Biryani","n":"Chicken Biryani","t":"n","s":[["Half",18000],["Full",32000]]},{"c":"Biryani","n":"Egg Biryani","p":22000,"t":"e"},{"c":"Biryani","n":"Mutton Biryani","t":"n","u":1,"o":"Muton Briyani 4?0"}])",
        R"([{"c":"Breads","n":"Butter Naan","p":6000,"t":"v"},{"c":"Breads","n":"Tandoori Roti","p":3000,"t":"v"},{"c":"Desserts","n":"Gulab Jamun","p":9000,"t":"v"},{"c":"Desserts","n":"Kulfi Falooda","p":14000,"t":"v"}])",
        R"([{"c":"Drinks","n":"Sweet Lassi","t":"v","s":[["Small",6000],["Large",11000]]},{"c":"Drinks","n":"Fresh Lime Soda","p":9000,"t":"v"},{"c":"Drinks","n":"Masala Chai","p":4000,"t":"v"}])"};
    JsonArray dishes = parseJson(pages[page % pages.size()])->as_array();
    // On a photo that isn't clear every dish gets the mark u, which on a clear one only those have
    // that carry it in the text above.
    for (Json &dish : dishes)
        if (!isClear)
            dish.as_object()["u"] = 1;
    return dishes;
}

// Works out the status anew from the clock at each request, so no job has to run in the
// background. Closed wins over all else, and a scan not yet started is told apart before the time
// waited counts.
JsonObject jsonOf(Call &call, const Scan &scan)
{
    JsonObject json{{"id", jsonText(scan.id)}, {"photos", scan.photos}, {"createdAt", scan.created}};
    // For a scan that has not started this is the whole clock time, which is why started == 0 is
    // tested before it is compared with inQueue.
    const qint64 waited = call.services.clock.milliseconds() - scan.started;
    if (scan.closed || scan.started == 0 || waited < untilRead) {
        json["status"] = scan.closed ? "closed" : scan.started == 0 ? "photos" : waited < inQueue ? "queued" : "reading";
        return json;
    }
    const QStringList qualities = qualitiesOf(call.tx, scan);
    // One clear photo is enough for a result. Dishes from the poorer photos then come along with
    // their mark; without a clear one the list stays empty and the scan has failed.
    const bool isReadable = qualities.contains(u"ok");
    json["status"] = isReadable ? "done" : "failed";
    JsonArray dishes;
    // A repeated photo adds no dishes but still counts as a page, so the later places keep their
    // own dishes.
    for (int page = 0; isReadable && page < qualities.size(); ++page)
        for (const Json &dish : qualities[page] == u"repeat" ? JsonArray() : dishesOn(page, qualities[page] == u"ok"))
            dishes.push_back(dish);
    if (!isReadable) {
        json["error"] = "unclear";
        json["message"] = "The photos are too dark or blurred to read the prices.";
    }
    json["result"] = JsonObject{{"gst", "extra"}, {"photos", jsonTexts(qualities)}, {"items", std::move(dishes)}};
    return json;
}

Reply begin(Call &call)
{
    // A missing number counts as 0 and is refused like any other below 1.
    const qint64 count = maybeWhole(call.body, "photos").value_or(0);
    if (count < 1 || count > mostPhotos)
        throw ApiException(400, "invalid-input", "Send 1 to 6 photos of your menu.");
    const QString id = ShortIds::create(12);
    call.tx.run("INSERT INTO menu_scans (id, restaurant, photos, created) VALUES (?, ?, ?, ?)", id, call.restaurant.id, count, call.services.clock.milliseconds());
    return JsonObject{{"id", jsonText(id)}};
}

Reply takePhoto(Call &call)
{
    const Scan scan = scanOf(call);
    bool isPlace = false;
    // Places count from 0, so a scan of 3 photos takes 0, 1 and 2. Once started or closed it takes
    // none, which keeps the result from changing between two requests.
    const int place = call.parts[1].toInt(&isPlace);
    if (!isPlace || place < 0 || place >= scan.photos || scan.started != 0 || scan.closed)
        throw ApiException(400, "invalid-input", "This scan takes no more photos.");
    // These two bytes begin every JPEG file. Other picture formats are refused, whatever content
    // type the request names.
    if (!call.request.body.startsWith("\xff\xd8"))
        throw ApiException(400, "invalid-input", "This is not a photo.");
    call.tx.run("INSERT OR REPLACE INTO menu_scan_photos (scan, place, hash, quality) VALUES (?, ?, ?, ?)", scan.id, place,
                QString(QCryptographicHash::hash(call.request.body, QCryptographicHash::Sha256).toHex()), photoQualityCode(scanPhotoQuality(call.request.body)));
    return {};
}

Reply start(Call &call)
{
    Scan scan = scanOf(call);
    // Each place has at most one row and lies below scan.photos, so as many rows as photos means
    // that none is missing.
    if (scan.closed || qualitiesOf(call.tx, scan).size() < scan.photos)
        throw ApiException(400, "invalid-input", "Some photos did not arrive. Send them again.");
    // A start sent twice keeps the first time, so a device that tries again does not begin the
    // wait anew.
    if (scan.started == 0) {
        // The copy is changed along with the row, because jsonOf below reads the copy and would
        // otherwise still answer "photos".
        scan.started = call.services.clock.milliseconds();
        call.tx.run("UPDATE menu_scans SET started = ? WHERE id = ?", scan.started, scan.id);
    }
    return JsonObject{{"scan", jsonOf(call, scan)}};
}

Reply show(Call &call)
{
    return JsonObject{{"scan", jsonOf(call, scanOf(call))}};
}

// Lets a device find its scan again without knowing the id: the newest one not closed and less
// than seven days old, started or not. Without one, scan is null and not an error.
Reply latest(Call &call)
{
    const auto scan = firstRow(call.tx, "SELECT id, photos, created, started, closed FROM menu_scans WHERE restaurant = ? AND closed = 0 AND created > ? ORDER BY created DESC LIMIT 1",
                               scanFrom, call.restaurant.id, call.services.clock.milliseconds() - kept);
    return JsonObject{{"scan", scan ? Json(jsonOf(call, *scan)) : Json()}};
}

Reply close(Call &call)
{
    // scanOf throws before the update if the scan is not this restaurant's. Closing it a second
    // time changes nothing.
    call.tx.run("UPDATE menu_scans SET closed = 1 WHERE id = ?", scanOf(call).id);
    return {};
}

const Calls calls([](Routes &routes) {
    routes.inRestaurant("POST", "/menu-scans", {"menu"}, begin);
    routes.inRestaurant("GET", "/menu-scans/latest", {"menu"}, latest);
    routes.inRestaurant("GET", "/menu-scans/*", {"menu"}, show);
    routes.inRestaurant("PUT", "/menu-scans/*/photos/*", {"menu"}, takePhoto);
    routes.inRestaurant("POST", "/menu-scans/*/start", {"menu"}, start);
    routes.inRestaurant("POST", "/menu-scans/*/close", {"menu"}, close);
});

}

}
