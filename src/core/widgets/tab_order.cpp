/*
 * Restacks the rows of a list by their y whenever the window's focus moves, since Qt's focus chain
 * follows the order of child items.
 */
#include "core/widgets/tab_order.h"
#include "core/widgets/qml_type.h"
#include <QQuickWindow>
#include <map>

void TabOrder::itemChange(ItemChange change, const ItemChangeData &value)
{
    if (change == ItemSceneChange) {
        // After a move to another window, the old one must no longer trigger the sorting.
        disconnect(m_focus);
        if (value.window)
            m_focus = connect(value.window, &QQuickWindow::activeFocusItemChanged, this, &TabOrder::sort);
    }
    QQuickItem::itemChange(change, value);
}

void TabOrder::sort()
{
    // A multimap, so that rows at the same height are all kept.
    std::multimap<qreal, QQuickItem *> rows;
    for (QQuickItem *row : m_of->childItems())
        rows.emplace(row->y(), row);
    QQuickItem *above = nullptr;
    for (const auto &[y, row] : rows) {
        if (above)
            row->stackAfter(above);
        above = row;
    }
}

TILLORA_QML_TYPE("Tillora.Kit", TabOrder)
#include "moc_tab_order.cpp"
