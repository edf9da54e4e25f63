#pragma once
// What the guests' display shows: each message from the till to it is one of these, whole. Both ends read and write it only here.
#include "features/billing/bill_math.h"

enum class DisplayStage { Idle, Cart, Pay, Done };

struct DisplayLine {
    QString name;
    QString quantity;                        // as shown: "2", "0.25 kg"
    qint64 amount = 0;
    std::optional<QString> detail = {};      // the chosen size and options

    static std::optional<DisplayLine> fromJson(const Json &value);
    JsonObject toJson() const;
    bool operator==(const DisplayLine &) const = default;
};

struct DisplayState {
    DisplayStage stage = DisplayStage::Idle;
    QString name = {};                       // of the restaurant
    QString message = {};                    // that welcomes guests
    QString symbol = QStringLiteral("₹");
    QList<DisplayLine> lines = {};
    qint64 subtotal = 0, discount = 0, tax = 0, charges = 0, roundOff = 0;
    qint64 total = 0;                        // without the tip
    qint64 tip = 0;
    std::optional<QString> upiLink = {}, upiId = {};   // to pay, as a QR code and in words
    std::optional<qint64> received = {};     // in cash
    qint64 change = 0;
    std::optional<QString> number = {};      // of the paid bill

    static DisplayState cart(const QList<BillLine> &lines, const QString &name, const QString &symbol, qint64 tip, const BillTotals &totals);
    static DisplayState fromJson(const JsonObject &json);   // throws JsonProblem for an amount that is none
    JsonObject toJson() const;
    bool operator==(const DisplayState &) const = default;
};
