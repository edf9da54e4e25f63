#pragma once
// Photos of a printed menu are sent to the cloud account, which reads the dishes from them within a minute or so. A scan stays
// there until it was imported or dismissed.
#include "core/async/task.h"
#include "core/json/json.h"
#include "features/menu/menu_import.h"
#include "features/menu/menu_photo.h"
#include <functional>
#include <memory>

class ApiClient;

enum class ScanStatus { Photos, Queued, Reading, Done, Failed, Closed };

struct MenuScan {
    QString id;
    ScanStatus status = ScanStatus::Failed;
    qint64 photos = 0;
    qint64 createdAt = 0;                                 // milliseconds
    std::optional<QString> error = {}, message = {};      // why it failed: a code, and a sentence
    QString gst = {};                                     // "included", "extra" or "not_shown", as printed on the menu
    QList<PhotoQuality> qualities = {};                   // one for each photo
    QList<ImportRow> rows = {};

    static MenuScan fromJson(const JsonObject &json);     // throws JsonProblem
    bool isWorking() const { return status < ScanStatus::Done; }
    bool retakeHelps() const;                             // better photos may be read
};

struct MenuScans {                                        // those of one restaurant
    std::shared_ptr<ApiClient> api;
    QString restaurantId;
};
// `sent` hears how many photos are there, and says whether to go on.
Task<MenuScan> scanMenu(MenuScans scans, QList<QByteArray> jpegs, std::function<bool(int)> sent);
Task<MenuScan> menuScan(MenuScans scans, QString id);
Task<std::optional<MenuScan>> latestMenuScan(MenuScans scans);
Task<> closeMenuScan(MenuScans scans, QString id);        // whether it works or not
