/*
 * Edits the stock links of a form without owning the truth about them. show takes links and items
 * from the form and builds the rows; setAmount, remove and choose change a copy of m_links and
 * emit it with edited. m_links itself changes only when show is called again. m_typed stands
 * beside this round trip and keeps the text of each amount field.
 */
#include "pages/menu/stock_links.h"
#include "core/money/money.h"
#include "core/widgets/qml_type.h"
#include "features/menu/dish_draft.h"
#include "pages/dialogs/dialogs.h"
#include <algorithm>

TILLORA_QML_TYPE("Tillora.Pages", StockLinks)

void StockLinks::show(const QList<StockLink> &links, const ById<InventoryItem> &items)
{
    m_links = links;
    m_items = items;
    std::vector<StockLinkRow> rows;
    for (const StockLink &link : links) {
        const InventoryItem *item = items.find(link.itemId);
        const QString typed = m_typed.value(link.itemId);
        // Typed text stays as long as it means the stored amount: "1." reads as 1 and is kept, but
        // gives way to "2" once the link holds 2. Text that is no number reads as 0.
        const bool asTyped = m_typed.contains(link.itemId) && round3(typed.toDouble()) == link.qty;
        // A link whose item is gone still gets a row, so that it can be seen and removed.
        rows.push_back({.itemId = link.itemId, .name = item ? item->name : QStringLiteral("Deleted item"), .unit = item ? item->unit : QString(),
                        .amount = asTyped ? typed : link.qty > 0 ? qtyText(link.qty) : QString(), .missing = !(link.qty > 0),
                        .gone = !item || item->deleted});
    }
    m_rows.show(std::move(rows));
    emit changed();
}

void StockLinks::setAmount(const QString &itemId, const QString &text)
{
    // Stored before edited goes out: a form that answers the signal with show needs the new text
    // to be there already.
    m_typed[itemId] = text;
    QList<StockLink> links = m_links;
    for (StockLink &link : links)
        if (link.itemId == itemId)
            link.qty = round3(text.trimmed().toDouble());
    emit edited(links);
}

void StockLinks::remove(const QString &itemId)
{
    // Otherwise the old text could reappear if the item were linked again with the same amount.
    m_typed.remove(itemId);
    QList<StockLink> links = m_links;
    links.removeIf([&](const StockLink &link) { return link.itemId == itemId; });
    emit edited(links);
}

void StockLinks::add()
{
    QList<InventoryItem> items;
    std::ranges::copy_if(m_items, std::back_inserter(items), [](const InventoryItem &item) { return !item.deleted; });
    // Asked before the linked items are taken out; it tells "all are linked" from "there are
    // none".
    const bool any = !items.isEmpty();
    items.removeIf([this](const InventoryItem &item) { return std::ranges::any_of(m_links, [&](const StockLink &link) { return link.itemId == item.id; }); });
    std::ranges::sort(items, {}, [](const InventoryItem &item) { return item.name.toLower(); });
    if (items.isEmpty())
        showToast(this, any ? QStringLiteral("Every inventory item is already linked.") : QStringLiteral("Add items in Inventory first, then link them here."));
    else
        launch("stock link", choose(this, items));
}

Task<> StockLinks::choose(QPointer<StockLinks> self, QList<InventoryItem> items)
{
    QList<PickChoice> offered;
    for (const InventoryItem &item : items)
        offered << PickChoice{.text = item.name, .trailing = item.unit};
    const auto picked = co_await askToPick(self, QStringLiteral("Link inventory item"), offered);
    if (!picked || !self)
        co_return;
    // Reads the links only after the dialog, so that changes made while it was open are kept. The
    // picked index fits `items`, since `offered` was built from it in the same order.
    QList<StockLink> links = self->m_links;
    addLinks(links, {{.itemId = items[*picked].id}});
    emit self->edited(links);
}

QString stockSummary(const QList<StockLink> &links, const ById<InventoryItem> &items)
{
    return linksSummary(links, [&](const QString &id) {
        const InventoryItem *item = items.find(id);
        return item ? std::optional(LinkedItem{item->name, item->unit}) : std::nullopt;
    });
}

#include "moc_stock_links.cpp"
