#pragma once
// What the kitchen gets on paper (KOT: kitchen order ticket), and the token with which a guest collects the order.
#include "features/billing/kitchen_changes.h"
#include "features/billing/order_type.h"

class EscPos;
struct Restaurant;
struct StationLines;

// How an earlier KOT has changed.
struct KotUpdate {
    std::optional<QString> heading = {};      // "CHANGED"
    QStringList details = {};
    KitchenChanges::Tags tags = {};           // printed beside their lines

    static inline const QString asBelow = QStringLiteral("Make these as below");
    bool operator==(const KotUpdate &) const = default;
};

struct KotSlip {
    qint64 no = 0;
    qint64 order = 0;                         // the running order's: two devices without a line may give one number twice
    qint64 at = 0;                            // seconds
    OrderType type = OrderType::Billing;
    QList<BillLine> lines = {};
    std::optional<QString> by = {}, customer = {}, table = {};
    std::optional<qint64> token = {};
    std::optional<QString> note = {}, orderNote = {};
    bool cancelled = false;                   // these lines are not to be made any more
    bool reprint = false;                     // somebody wants it again: what is on paper already says so
    bool isPart = false;                      // others print the rest
    bool ofSavedCart = false;                 // kitchens' screens show only tables and bills
    std::optional<KotUpdate> update = {};
    bool isChanged() const { return update && update->heading == u"CHANGED"; }       // the kitchen has these lines, and makes them otherwise …
    bool isMoved() const { return isChanged() && !update->details.isEmpty() && !update->details.contains(KotUpdate::asBelow); }   // … or only brings them to another table
    bool operator==(const KotSlip &) const = default;
};

// What this device prints of a KOT: some of its lines for their stations and, where there is a printer for it, all of them on
// the master KOT.
struct KotPrint {
    KotSlip kot;
    QList<BillLine> lines = {};
    bool master = true;

    static KotPrint all(const KotSlip &kot) { return {kot, kot.lines}; }
    bool operator==(const KotPrint &) const = default;
};

// A KOT for several printers is told apart by its parts.
struct KotPart {
    std::optional<QString> station = {};
    qsizetype number = 1, count = 1;
};
void kotTicket(EscPos &slip, const Restaurant &restaurant, const KotSlip &kot, const KotPart &part = {});
void masterKotTicket(EscPos &slip, const Restaurant &restaurant, const KotSlip &kot, const QList<StationLines> &stations);

struct TokenSlip {
    qint64 token = 0;
    qint64 at = 0;                            // seconds
    QString billNumber;
    OrderType type = OrderType::Billing;
    QList<BillLine> lines = {};
    std::optional<QString> station = {};
};
void tokenSlip(EscPos &slip, const Restaurant &restaurant, const TokenSlip &token, int copy = 1, int copies = 1);
