#pragma once
// The delivery apps of the restaurant: their terms, and what each of them owes.
#include "core/by_id.h"
#include "core/widgets/row_list.h"
#include "features/billing/delivery_platforms.h"
#include "features/data/money_models.h"
#include "pages/forms/record_form.h"
#include <QtQml/qqmlregistration.h>

struct PlatformRow {
    Q_GADGET
    Q_PROPERTY(QString platformId MEMBER id FINAL)
    Q_PROPERTY(QString name MEMBER name FINAL)
    Q_PROPERTY(QString initials MEMBER initials FINAL)
    Q_PROPERTY(QString brand MEMBER brand FINAL)             // its colour, where we know it
    Q_PROPERTY(QString terms MEMBER terms FINAL)
    Q_PROPERTY(QString owed MEMBER owed FINAL)
    Q_PROPERTY(bool hidden MEMBER hidden FINAL)              // from new bills
public:
    QString id, name, initials, brand, terms, owed;
    bool hidden = false;
    const QString &key() const { return id; }
    bool operator==(const PlatformRow &) const = default;
};

class PlatformsController : public RestaurantPage {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QAbstractItemModel *platforms READ platforms CONSTANT FINAL)
    Q_PROPERTY(bool isEmpty READ isEmpty NOTIFY changed FINAL)
    Q_PROPERTY(QVariant suggestions READ suggestions NOTIFY changed FINAL)       // {name, detail, initials, brand, done}: to set up with one tap
    Q_PROPERTY(QString owed READ owed NOTIFY changed FINAL)                      // by all of them
    Q_PROPERTY(QString owedBy READ owedBy NOTIFY changed FINAL)
    Q_PROPERTY(QString payoutAccount READ payoutAccount NOTIFY changed FINAL)    // that of the app that owes most; empty: there is none, or not for this person
    Q_PROPERTY(QString afterPayout READ afterPayout CONSTANT FINAL)  // what is to be done with what they keep
public:
    using RestaurantPage::RestaurantPage;
    QAbstractItemModel *platforms() { return &m_rows; }
    bool isEmpty() const { return m_rows.rows().empty(); }
    QVariantList suggestions() const;
    QString owed() const;
    QString owedBy() const;
    QString payoutAccount() const;
    QString afterPayout() const { return QStringLiteral("Once a payout has landed, enter what the platform kept (commission, fees, taxes) as an expense paid from its account."); }
    Q_INVOKABLE bool has(const QString &platformId) const;

protected:
    void start() override;
    void update() override;

private:
    qint64 owedBy(const DeliveryPlatform &platform) const;

    Shown<ById<MoneyAccount>> m_accounts;
    std::vector<DeliveryPlatform> m_platforms;
    RowList<PlatformRow> m_rows;
    bool m_isTouch = false;
};

struct PlatformDraft {
    Q_GADGET
    Q_PROPERTY(QString name MEMBER name FINAL)
    Q_PROPERTY(QString commission MEMBER commission FINAL)   // these as they are typed
    Q_PROPERTY(QString fixed MEMBER fixed FINAL)
    Q_PROPERTY(QString gateway MEMBER gateway FINAL)
    Q_PROPERTY(QString feeGst MEMBER feeGst FINAL)
    Q_PROPERTY(QString tds MEMBER tds FINAL)
    Q_PROPERTY(QString markup MEMBER markup FINAL)
    Q_PROPERTY(bool paysGst MEMBER paysGst FINAL)            // the app does, of the order
    Q_PROPERTY(bool hidden MEMBER hidden FINAL)
public:
    QString name, commission, fixed, gateway, feeGst = QStringLiteral("18"), tds = QStringLiteral("1"), markup;
    bool paysGst = true, hidden = false;
    bool operator==(const PlatformDraft &) const = default;
};

// The terms of one app.
class PlatformForm : public FormOf<PlatformDraft> {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString platformId MEMBER m_platformId FINAL)                     // empty: a new one
    Q_PROPERTY(QString suggestion MEMBER m_suggestion FINAL)                     // the name of an app that we know
    Q_PROPERTY(QString symbol READ symbol NOTIFY changed FINAL)
    Q_PROPERTY(QString storedName READ storedName NOTIFY changed FINAL)
    Q_PROPERTY(QString priceExample READ priceExample NOTIFY changed FINAL)      // "₹200 dish → ₹210"
    Q_PROPERTY(QString feesText READ feesText NOTIFY changed FINAL)
    Q_PROPERTY(QVariantMap payout READ payout NOTIFY changed FINAL)              // of a usual order: total, amount, parts: {text, share}
public:
    using FormOf::FormOf;
    QString symbol() const;
    QString storedName() const { return m_platformId.isEmpty() ? QString() : m_opened.name; }
    QString priceExample() const;
    QString feesText() const;
    QVariantMap payout() const;

    Q_INVOKABLE QString nameProblem(const QString &name) const;
    Q_INVOKABLE void choose(const QString &name);                                // one that we know brings its usual terms
    Q_INVOKABLE void step(const QString &field, int by);                         // a percentage

protected:
    void start() override;
    bool maySave() override { return may("settings", "change these settings"); }
    bool mayRemove() override { return maySave(); }
    Errors check() const override;
    Task<QVariant> store(PlatformDraft draft) override;                          // gives the DeliveryPlatform
    void stored(const QVariant &result) override;
    Confirmation removal() const override;
    Task<> erase() override;

private:
    PlatformTerms terms() const;                                                 // what can't be read counts as 0

    QString m_platformId, m_suggestion;
    bool m_isTouch = false;
};
