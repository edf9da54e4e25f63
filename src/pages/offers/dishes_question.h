#pragma once
// Which dishes an offer is about: any number of the menu, which can be searched. The answer is their DishIds.
#include "core/widgets/row_list.h"
#include "features/offers/offer_models.h"
#include "pages/dialogs/dialog_form.h"
#include <QtQml/qqmlregistration.h>

struct Menu;

struct DishTick {
    Q_GADGET
    Q_PROPERTY(QString name MEMBER name FINAL)
    Q_PROPERTY(QString category MEMBER category FINAL)
    Q_PROPERTY(bool ticked MEMBER ticked FINAL)
public:
    QString id, name, category;
    bool ticked = false;
    const QString &key() const { return id; }
    bool operator==(const DishTick &) const = default;
};

class DishesQuestion : public DialogForm {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by those who ask.")
    Q_PROPERTY(QAbstractItemModel *dishes READ dishes CONSTANT FINAL)
    Q_PROPERTY(int count READ count NOTIFY changed FINAL)                // of those that are ticked, found or not
public:
    DishesQuestion(const Menu &menu, DishIds chosen);
    QAbstractItemModel *dishes() { return &m_found; }
    int count() const { return int(m_chosen.size()); }
    Q_INVOKABLE void search(const QString &text);
    Q_INVOKABLE void toggle(int row);
    Q_INVOKABLE bool hasTicked() const;                                  // one of those that are found
    Q_INVOKABLE void done() { emit answered(QVariant::fromValue(m_chosen)); }

signals:
    void changed();

private:
    std::vector<DishTick> m_all;
    RowList<DishTick> m_found{this};
    DishIds m_chosen;
};
