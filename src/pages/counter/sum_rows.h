#pragma once
// How the total of an open bill comes about, row by row.
#include "core/widgets/row_list.h"
#include "pages/widgets/tint.h"

class BillFlow;

struct SumRow {
    Q_GADGET
    Q_PROPERTY(QString label MEMBER label FINAL)
    Q_PROPERTY(QString amount MEMBER amount FINAL)
    Q_PROPERTY(Tint::Kind tone MEMBER tone FINAL)
    Q_PROPERTY(QString badge MEMBER badge FINAL)
    Q_PROPERTY(int adjust MEMBER adjust FINAL)               // its place among the adjustments, for taking it off
    Q_PROPERTY(QString removal MEMBER removal FINAL)         // what that is called
    Q_PROPERTY(bool opens MEMBER opens FINAL)                // has parts
    Q_PROPERTY(bool isOpen MEMBER isOpen FINAL)              // and they show
    Q_PROPERTY(bool isPart MEMBER isPart FINAL)
public:
    QString id, label, amount;
    Tint::Kind tone = Tint::Neutral;
    QString badge = {};
    int adjust = -1;
    QString removal = {};
    bool opens = false, isOpen = false, isPart = false;
    const QString &key() const { return id; }
    bool operator==(const SumRow &) const = default;
};

std::vector<SumRow> sumRows(const BillFlow &flow, bool withTaxParts);
