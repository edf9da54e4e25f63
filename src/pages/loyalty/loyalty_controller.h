#pragma once
// A customer's points and wallet, and what the till can do about them. Their page shows them on a card.
#include "features/loyalty/loyalty_settings.h"
#include "pages/loyalty/points_ledger.h"

class DialogForm;

class LoyaltyController : public PointsLedger {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool shown READ isShown NOTIFY changed FINAL)             // there is something to tell
    Q_PROPERTY(bool on READ isOn NOTIFY changed FINAL)
    Q_PROPERTY(QVariant balances READ balances NOTIFY changed FINAL)     // points, wallet: {icon, label, value, caption, owes}
    Q_PROPERTY(QVariant facts READ facts NOTIFY changed FINAL)           // {label, value}
    Q_PROPERTY(bool canTopUp READ canTopUp NOTIFY changed FINAL)
    Q_PROPERTY(bool canAdjust READ canAdjust NOTIFY changed FINAL)
    Q_PROPERTY(bool seesHistory READ seesHistory NOTIFY changed FINAL)
    Q_PROPERTY(bool asksFirst READ asksFirst NOTIFY changed FINAL)       // the history is only loaded when somebody wants it
    Q_PROPERTY(bool hasMore READ hasMore NOTIFY changed FINAL)           // entries than fit on the card
public:
    using PointsLedger::PointsLedger;
    bool isShown() const;
    bool isOn() const { return settings().on; }
    QVariantList balances() const;
    QVariantList facts() const;
    bool canTopUp() const;
    bool canAdjust() const { return hasPoints() && can("loyalty"); }
    bool seesHistory() const { return hasPoints() && can("collect"); }
    bool asksFirst() const { return !isWanted(); }
    bool hasMore() const { return loaded() > most(); }

    Q_INVOKABLE void topUp();
    Q_INVOKABLE void adjust();

protected:
    bool loadsAtOnce() const override { return can("collect") && isOn(); }
    qsizetype most() const override { return 5; }

private:
    static Task<> ask(QPointer<LoyaltyController> self, QString question, DialogForm *form);
    LoyaltySettings settings() const;
    bool hasPoints() const { return settings().pointsOn || loyalty().points != 0; }
};
