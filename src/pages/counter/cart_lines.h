#pragma once
// The lines of an open bill as its cart pane shows them: those that the kitchen has, then the new ones.
#include "core/widgets/row_list.h"
#include "features/billing/bill_line.h"
#include "features/selling/cart_notes.h"

class BillFlow;

struct CartLineRow {
    BillLine line;
    QString foodMark;
    QString heading = {};                    // of the lines from here on, where some are sent and some are new
    CartNote stock = {};
    const QString &key() const { return line.id; }
    bool operator==(const CartLineRow &) const = default;
};

QString lineName(const BillLine &line);       // with its variant

class CartLineRows : public RowList<CartLineRow> {
public:
    enum { LineId = Qt::UserRole, Name, FoodMark, Amount, Price, Quantity, IsLast, Kot, Note, Heading, Stock, StockIsShort };
    QVariant data(const QModelIndex &index, int role) const override;
    QHash<int, QByteArray> roleNames() const override;

    int show(const BillFlow &flow, const Menu &menu);   // gives the row with something new, or -1

private:
    QString m_symbol;
};
