/*
 * Builds the rows of a cart list from an open bill and answers the view's questions about them.
 * show() takes the currency symbol, makes the new rows, compares them with the rows held so far
 * and only then replaces those. data() works from the stored rows and formats money when it is
 * asked, so the flow isn't read again until the next show().
 */
#include "pages/counter/cart_lines.h"
#include "core/money/money.h"
#include "features/offers/offer_models.h"
#include "features/selling/bill_flow.h"
#include "features/tables/run_order.h"
#include <algorithm>

namespace {

// Goes over the cart twice, sent lines first, which keeps the cart's order within each group: KOT
// numbers 0, 4, 0 give the second line, then the first and the third.
std::vector<CartLineRow> rowsOf(const BillFlow &flow, const Menu &menu)
{
    const QHash<QString, CartNote> stock = flow.stockNotes();
    std::vector<CartLineRow> rows;
    size_t sentCount = 0;
    for (const bool isSent : {true, false}) {
        for (const BillLine &line : flow.cart().lines) {
            const Dish *dish = menu.dishes.find(line.dishId);
            if ((line.kotNo != 0) == isSent)
                rows.push_back({.line = line, .foodMark = dish && dish->foodType ? foodTypeCode(*dish->foodType) : QString(), .stock = stock.value(line.id)});
        }
        // Fixed after the first pass, so it is also the index of the first new row.
        sentCount = isSent ? rows.size() : sentCount;
    }
    // Headings are for a mix only: with 2 of 5 lines sent, rows 0 and 2 get one; with 0 or 5 sent,
    // none does.
    if (sentCount > 0 && sentCount < rows.size()) {
        rows.front().heading = QStringLiteral("Sent to kitchen");
        rows[sentCount].heading = QStringLiteral("New");
    }
    return rows;
}

// The line that is new or has more of its dish than before.
int grownRow(const std::vector<CartLineRow> &before, const std::vector<CartLineRow> &now)
{
    // Matched by line id, so a line that only moved to the sent group hasn't grown. If several
    // grew, the first is given.
    for (size_t i = 0; i < now.size(); ++i) {
        const auto old = std::ranges::find(before, now[i].key(), &CartLineRow::key);
        if (old == before.end() || now[i].line.qty > old->line.qty)
            return int(i);
    }
    return -1;
}

}

QString lineName(const BillLine &line)
{
    return line.variant ? line.name + " (" + *line.variant + ')' : line.name;
}

QVariant CartLineRows::data(const QModelIndex &index, int role) const
{
    const CartLineRow &row = rows()[size_t(index.row())];
    const BillLine &line = row.line;
    switch (role) {
    case LineId: return line.id;
    case Name: return lineName(line);
    case FoodMark: return row.foodMark;
    case Amount: return formatPaise(line.amount(), m_symbol);
    case Price: return formatPaise(line.price, m_symbol) + (line.unit ? '/' + *line.unit : QString());
    case Quantity: return qtyText(line.qty);
    case IsLast: return line.qty <= 1;
    case Kot: return line.kotNo ? "KOT #" + QString::number(line.kotNo) : QString();
    case Note: return line.note.value_or(QString());
    case Heading: return row.heading;
    case Stock: return row.stock.text;
    case StockIsShort: return row.stock.warn;
    }
    return {};
}

QHash<int, QByteArray> CartLineRows::roleNames() const
{
    return {{LineId, "lineId"}, {Name, "name"}, {FoodMark, "foodMark"}, {Amount, "amount"}, {Price, "price"}, {Quantity, "quantity"},
            {IsLast, "isLast"}, {Kot, "kot"}, {Note, "note"}, {Heading, "heading"}, {Stock, "stock"}, {StockIsShort, "stockIsShort"}};
}

int CartLineRows::show(const BillFlow &flow, const Menu &menu)
{
    // data() puts this before amounts, so it is set before the rows change.
    m_symbol = currencySymbol(flow.restaurant().currencyCode());
    std::vector<CartLineRow> now = rowsOf(flow, menu);
    // Has to come before the rows are replaced, while rows() still gives the old ones.
    const int grown = grownRow(rows(), now);
    RowList::show(std::move(now));
    return grown;
}
