/*
 * Declares the two forms and, for each, a small value type that holds its draft. The forms read
 * and write these values, while sums due and account choices are worked out from followed records
 * and never kept in the draft.
 */
#pragma once
// Tax that is held back from what suppliers are paid: whether it is, and when it goes to the government.
#include "features/data/money_models.h"
#include "pages/forms/record_form.h"
#include <QtQml/qqmlregistration.h>

struct TdsSwitch {
    Q_GADGET
    Q_PROPERTY(bool on MEMBER on FINAL)
public:
    bool on = false;
    bool operator==(const TdsSwitch &) const = default;
};

class TdsSettingsForm : public FormOf<TdsSwitch> {
    Q_OBJECT
    QML_ELEMENT
public:
    using FormOf::FormOf;

protected:
    void start() override { followRestaurant(); }
    void update() override;
    Task<QVariant> store(TdsSwitch values) override;
    void stored(const QVariant &message) override;
};

struct TdsDeposit {
    Q_GADGET
    Q_PROPERTY(QString amount MEMBER amount FINAL)
    Q_PROPERTY(QString accountId MEMBER accountId FINAL)
    Q_PROPERTY(QString challan MEMBER challan FINAL)
public:
    // The amount is the text as typed; check() and store() parse it into paise. The empty
    // initialisers let update() name just amount and account, so the challan starts blank.
    QString amount = {}, accountId = {}, challan = {};
    bool operator==(const TdsDeposit &) const = default;
};

class TdsDepositForm : public FormOf<TdsDeposit> {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString intro READ intro NOTIFY changed FINAL)
    Q_PROPERTY(QString symbol READ symbol NOTIFY changed FINAL)
    Q_PROPERTY(QVariantList accounts READ accounts NOTIFY changed FINAL)     // {value, text}
public:
    using FormOf::FormOf;
    QString intro() const;
    QString symbol() const;
    QVariantList accounts() const;

protected:
    void start() override;
    void update() override;
    // Without a chosen account there is nothing to pay from, so saving is refused before any
    // amount matters.
    bool maySave() override { return !m_draft.accountId.isEmpty(); }
    Errors check() const override;
    Task<QVariant> store(TdsDeposit values) override;
    void stored(const QVariant &message) override;

private:
    // Followed from start() on. The intro, the choices and the upper limit in check() are all read
    // from it.
    Shown<ById<MoneyAccount>> m_accounts;
};
