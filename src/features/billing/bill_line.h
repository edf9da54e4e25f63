#pragma once
// What carts, KOTs and bills are made of: the lines, and the discounts and charges on all of them together.
#include "core/json/json.h"
#include <QList>
#include <QStringList>

struct BillLine {
    QString id;                              // unique within its bill
    QString dishId, name;
    double qty = 1;
    qint64 price = 0;                        // of one, with its options
    double taxRate = 0;                      // percent
    bool taxInclusive = false;               // the price contains the tax
    qint64 kotNo = 0;                        // 0: not sent to the kitchen
    QStringList optionIds = {};
    std::optional<QString> variant = {};     // the chosen options as text
    std::optional<QString> note = {};
    std::optional<QString> unit = {};        // of a dish sold by weight or volume

    // Nothing when it has not the form of a line. Throws JsonProblem when a member is of the wrong kind.
    static std::optional<BillLine> fromJson(const Json &value);
    static QList<BillLine> listFrom(const JsonArray &list);   // those that have the form
    static QList<BillLine> readableIn(const Json *list);      // those that can be read at all; never throws
    JsonArray toJson() const;

    bool sameItemAs(const BillLine &other) const;             // could be one line with it, notes aside
    qint64 amount() const;
    bool operator==(const BillLine &) const = default;
};

// What these have more than others. Two tills number the lines that they add alike: each is known by its dish, too.
QList<BillLine> linesBeyond(QList<BillLine> lines, const QList<BillLine> &others);
QList<qint64> kotNosOf(const QList<BillLine> &lines);         // each once, ascending
QString kotNosText(const QList<qint64> &numbers);             // "#9, #12"

enum class AdjustSource { Offer, Discount, Charge, Points };

struct BillAdjust {
    AdjustSource source = AdjustSource::Discount;
    bool percent = false;
    double value = 0;                        // a percentage, or paise
    QString name;
    qint64 cap = 0;                          // a percentage takes no more than this; 0: no limit
    std::optional<QString> id = {};          // of the rule that made it

    static std::optional<BillAdjust> fromJson(const Json &value);
    static QList<BillAdjust> listFrom(const JsonArray &list);
    JsonArray toJson() const;
    bool operator==(const BillAdjust &) const = default;
};
