#pragma once
#include <QAbstractListModel>

// A list whose rows stay in their places and are filled anew, which is quicker than moving them: for thousands that are searched
// between two key presses.
template <typename Item>
class RefilledList : public QAbstractListModel {
public:
    using QAbstractListModel::QAbstractListModel;

    int rowCount(const QModelIndex &parent = {}) const override { return parent.isValid() ? 0 : int(m_items.size()); }

protected:
    const QList<Item> &items() const { return m_items; }

    void refill(QList<Item> items)
    {
        const int before = int(m_items.size()), after = int(items.size());
        if (after < before) {
            beginRemoveRows({}, after, before - 1);
            m_items = std::move(items);
            endRemoveRows();
        } else if (after > before) {
            beginInsertRows({}, before, after - 1);
            m_items = std::move(items);
            endInsertRows();
        } else {
            m_items = std::move(items);
        }
        tellAll({});
    }
    void tellAll(const QList<int> &roles)
    {
        if (!m_items.isEmpty())
            emit this->dataChanged(this->index(0), this->index(int(m_items.size()) - 1), roles);
    }

private:
    QList<Item> m_items;
};
