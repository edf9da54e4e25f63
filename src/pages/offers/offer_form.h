#pragma once
// One offer: what it gives, when, and to whom.
#include "features/menu/menu_models.h"
#include "pages/offers/rule_form.h"
#include <QtQml/qqmlregistration.h>

struct OfferDraft : Offer {
    Q_GADGET
    Q_PROPERTY(QString name MEMBER name FINAL)
    Q_PROPERTY(OfferType type MEMBER type FINAL)
    Q_PROPERTY(Amount amount MEMBER amount FINAL)
    Q_PROPERTY(QString value MEMBER typedValue FINAL)
    Q_PROPERTY(QString minBill MEMBER typedMinBill FINAL)
    Q_PROPERTY(qint64 buyQty MEMBER buyQty FINAL)
    Q_PROPERTY(qint64 getQty MEMBER getQty FINAL)
    Q_PROPERTY(QVariantList orderTypes READ typeList WRITE setTypes FINAL)
    Q_PROPERTY(QVariantList days READ dayList WRITE setDays FINAL)
    Q_PROPERTY(Audience audience MEMBER audience FINAL)
    Q_PROPERTY(qint64 minVisits MEMBER minVisits FINAL)
    Q_PROPERTY(bool active MEMBER active FINAL)
public:
    QString typedValue, typedMinBill;

    QVariantList typeList() const { return listOf(orderTypes); }
    void setTypes(const QVariantList &types) { orderTypes = setOf<OrderTypes>(types); }
    QVariantList dayList() const { return listOf(days); }
    void setDays(const QVariantList &list) { days = setOf<Weekdays>(list); }
    Offer rule() const;                                      // that it comes to
    bool operator==(const OfferDraft &) const = default;
};

class OfferForm : public FormOf<OfferDraft, RuleForm> {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool fillsGaps MEMBER m_fillsGaps FINAL)                  // an offer without order types or days opens with all of them
    Q_PROPERTY(QString menuPlace MEMBER m_menuPlace FINAL)               // where dishes are added

    Q_PROPERTY(QVariantList types READ types CONSTANT FINAL)             // value, text, help
    Q_PROPERTY(QVariantMap deal READ deal NOTIFY changed FINAL)          // which fields its type has, see deal()
    Q_PROPERTY(QString items READ items NOTIFY changed FINAL)            // "Garlic Naan, Butter Naan" or "12 dishes"; empty: none
    Q_PROPERTY(QString gets READ gets NOTIFY changed FINAL)
    Q_PROPERTY(QString byWeight READ byWeight NOTIFY changed FINAL)      // how such dishes count for the deal; empty: there are none
    Q_PROPERTY(QVariantList weekdays READ weekdays CONSTANT FINAL)       // value, text
    Q_PROPERTY(bool everyDay READ isEveryDay WRITE setEveryDay NOTIFY changed FINAL)
    Q_PROPERTY(QVariantList audiences READ audiences CONSTANT FINAL)     // value, text, help
    Q_PROPERTY(bool countsVisits READ countsVisits NOTIFY changed FINAL)
    Q_PROPERTY(QString visitsHelp READ visitsHelp NOTIFY changed FINAL)
public:
    using FormOf::FormOf;
    QVariantList types() const;
    QVariantMap deal() const;
    QString items() const { return dishesLabel(m_draft.Offer::items, *m_menu); }
    QString gets() const { return dishesLabel(m_draft.Offer::gets, *m_menu); }
    QString byWeight() const;
    QVariantList weekdays() const;
    bool isEveryDay() const { return m_draft.days == everyDay; }
    void setEveryDay(bool every);
    QVariantList audiences() const;
    bool countsVisits() const { return m_draft.audience == Audience::Visits; }
    QString visitsHelp() const { return ::visitsHelp(m_draft.minVisits); }

    Q_INVOKABLE void pickItems() { pick(&Offer::items); }                // the dishes of the deal …
    Q_INVOKABLE void pickGets() { pick(&Offer::gets); }                  // … and those that are free

protected:
    RuleKind kind() const override { return RuleKind::Offer; }
    RuleProblems problems() const override { return problemsOf(m_draft.rule()); }
    JsonObject ruleJson() const override { return m_draft.rule().toJson(); }
    void start() override;
    void update() override;
    bool write(const QString &field, const QVariant &value) override;
    [[clang::coro_wrapper]] Task<QVariant> store(OfferDraft) override { return storeRule(); }
    Confirmation removal() const override;

private:
    void pick(DishIds Offer::*dishes);
    static Task<> choose(QPointer<OfferForm> self, DishIds Offer::*dishes);

    Shown<Menu> m_menu;
    bool m_fillsGaps = false;
    QString m_menuPlace;
};
