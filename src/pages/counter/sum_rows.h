#pragma once
// How the total of an open bill comes about, row by row.
#include "core/widgets/row_list.h"
#include "features/selling/bill_flow.h"
#include "pages/widgets/tint.h"

struct SumRow {
    QString id, label, amount;
    Tint::Kind tone = Tint::Neutral;
    QString badge = {};
    int adjust = -1;                         // its place among the adjustments, for taking it off
    QString removal = {};                    // what that is called
    bool opens = false, isOpen = false;      // has parts; they show
    bool isPart = false;
    const QString &key() const { return id; }
    bool operator==(const SumRow &) const = default;
};

class SumRows : public RowList<SumRow> {
public:
    enum { Label = Qt::UserRole, Amount, Tone, Badge, Adjust, Removal, Opens, IsOpen, IsPart };
    QVariant data(const QModelIndex &index, int role) const override;
    QHash<int, QByteArray> roleNames() const override;
};

std::vector<SumRow> sumRows(const BillFlow &flow, bool withTaxParts);
