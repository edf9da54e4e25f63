#pragma once
// The offers, discounts and charges that the restaurant keeps ready.
#include "core/widgets/row_list.h"
#include "features/menu/menu_models.h"
#include "features/offers/offer_forms.h"
#include "pages/forms/restaurant_page.h"
#include <QtQml/qqmlregistration.h>

struct RuleRow {
    Q_GADGET
    Q_PROPERTY(QString ruleId MEMBER id FINAL)
    Q_PROPERTY(QString name MEMBER name FINAL)
    Q_PROPERTY(QString iconName MEMBER icon FINAL)
    Q_PROPERTY(QString sort MEMBER sort FINAL)               // of an offer its type; else how much it is
    Q_PROPERTY(QString deal MEMBER deal FINAL)               // of an offer: what the guest gets, and on which dishes
    Q_PROPERTY(QString when MEMBER when FINAL)               // … and who, if not everyone
    Q_PROPERTY(bool active MEMBER active FINAL)
public:
    QString id, name, icon, sort, deal, when;
    bool active = true;
    const QString &key() const { return id; }
    bool operator==(const RuleRow &) const = default;
};

class OffersController : public RestaurantPage {
    Q_OBJECT
    QML_ELEMENT
    // Offers, discounts, charges: value, text, icon, add: "New offer", and what shows while there are none: title, message, examples
    Q_PROPERTY(QVariant kinds READ kinds NOTIFY changed FINAL)
public:
    using RestaurantPage::RestaurantPage;
    QVariantList kinds() const;
    Q_INVOKABLE QAbstractItemModel *rules(int kind) { return &m_rows[size_t(kind)]; }
    Q_INVOKABLE void setActive(int kind, const QString &ruleId, bool active);

protected:
    void start() override;
    void update() override;

private:
    QString symbol() const;

    OfferBook m_book;
    Shown<Menu> m_menu;
    std::array<RowList<RuleRow>, 3> m_rows{RowList<RuleRow>(this), RowList<RuleRow>(this), RowList<RuleRow>(this)};
};
