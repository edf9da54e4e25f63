#pragma once
// Tips: money that a guest gives on top of the bill, for one of the staff or for all. No sale, and never taxed.
#include "features/account/account.h"
#include "features/staff/actor.h"
#include <QHash>

enum class TipTo { Pool, Server };

// A quick button: a percentage of the bill or an amount.
struct TipPreset {
    bool percent = true;
    double value = 0;   // per cent or paise

    static std::optional<TipPreset> parse(const QString &code);   // "p12.5", "f2000"
    QString code() const;
    bool operator==(const TipPreset &) const = default;
};

// As people type them: "5%, 10%, 20". Nothing when one of them is neither a percentage nor an amount.
std::optional<std::vector<TipPreset>> typedTipPresets(const QString &text);
QString tipPresetsText(const std::vector<TipPreset> &presets);

// What the restaurant has set up. A member that can't be read counts as not set.
bool tipsOn(const Restaurant &restaurant);
TipTo tipTo(const Restaurant &restaurant);                      // who gets a tip unless someone is chosen
std::vector<TipPreset> tipPresets(const Restaurant &restaurant);
QHash<QString, int> tipPoints(const Restaurant &restaurant);    // parts of the pool, of those who have not the usual

// The tip on a saved bill.
struct BillTip {
    struct Share {
        QString id, name;   // of the staff
        qint64 amount = 0;
        bool operator==(const Share &) const = default;
    };

    qint64 amount = 0;                      // always above 0
    std::optional<QString> account = {};    // that received it
    std::vector<Share> split = {};          // none: it goes to the pool

    bool pooled() const { return split.empty(); }
    BillTip withAccount(std::optional<QString> id = {}) const;

    static std::optional<BillTip> fromJson(const Json *value);
    JsonObject toJson() const;
    bool operator==(const BillTip &) const = default;
};

// An amount shared evenly among staff, or for the pool when there are none. Nothing when there is no amount.
std::optional<BillTip> billTip(qint64 amount, const std::vector<Actor> &staff, std::optional<QString> account = {});

// The tip of a bill that is still open.
struct CartTip {
    bool percent = false;
    double value = 0;                       // per cent or paise
    std::vector<Actor> staff = {};

    qint64 amountOn(qint64 total) const;
    std::optional<BillTip> toBill(qint64 total) const { return billTip(amountOn(total), staff); }
    static CartTip fromBill(const BillTip &tip);
    bool operator==(const CartTip &) const = default;
};
