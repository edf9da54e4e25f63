#pragma once
#include "features/billing/dish_prompts.h"
#include "pages/dialogs/dialog_form.h"
#include <QPointer>
#include <QtQml/qqmlregistration.h>

// The size and options of one dish. What else it needs is asked when it is added.
class VariantForm : public DialogForm {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by those who ask.")
    Q_PROPERTY(QString name READ name CONSTANT FINAL)
    Q_PROPERTY(QString foodType READ foodType CONSTANT FINAL)
    Q_PROPERTY(QVariantList groups READ groups CONSTANT FINAL)         // {place, isSize, title, options: {id, name, price}}
    Q_PROPERTY(QVariant chosen READ chosen NOTIFY changed FINAL)       // by a group's place, the option's id or ""
    Q_PROPERTY(QString addLabel READ addLabel NOTIFY changed FINAL)
    Q_PROPERTY(bool canAdd READ canAdd NOTIFY changed FINAL)
public:
    VariantForm(Dish dish, Restaurant restaurant, std::optional<double> weighed);
    QString name() const { return m_dish.name; }
    QString foodType() const { return m_dish.foodType ? foodTypeCode(*m_dish.foodType) : QString(); }
    QVariantList groups() const;
    QStringList chosen() const;
    QString addLabel() const;
    bool canAdd() const { return needsPrice() || unitPrice() >= 0; }
    Q_INVOKABLE void toggle(int group, const QString &optionId);
    Q_INVOKABLE void add();

signals:
    void changed();

private:
    bool needsPrice() const { return m_dish.priceAtBilling && !m_price; }
    qint64 unitPrice() const { return variantUnitPrice(m_dish, m_chosen, m_price); }
    static Task<> addNow(QPointer<VariantForm> form);

    Dish m_dish;
    Restaurant m_restaurant;
    const std::optional<double> m_weighed;
    QString m_symbol;
    ChosenVariants m_chosen;
    std::optional<qint64> m_price;           // as typed, of a dish priced at billing
    bool m_adding = false;
};
