/*
 * Declares the form that adds an account or edits a stored one, with its state offered to QML as
 * properties. An empty accountId decides for adding, and kind() then picks labels, hints and
 * fields. Saving and deleting run through the overrides of FormOf, which work on the draft and on
 * the accounts followed in m_accounts.
 */
#pragma once
// One of the restaurant's own money accounts, new or known. Only the name is needed. It answers with the account's id.
#include "features/money/account_draft.h"
#include "pages/forms/record_form.h"
#include <QtQml/qqmlregistration.h>

class AccountForm : public FormOf<AccountDraft> {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString accountId MEMBER m_accountId FINAL)                   // empty: a new one …
    Q_PROPERTY(int kind MEMBER m_newKind FINAL)                              // … of this kind, see AccountsController::kinds
    Q_PROPERTY(QString title READ title NOTIFY changed FINAL)
    Q_PROPERTY(QString kindLabel READ kindLabel NOTIFY changed FINAL)
    Q_PROPERTY(QString saveLabel READ saveLabel CONSTANT FINAL)
    Q_PROPERTY(QVariant fields READ fields NOTIFY changed FINAL)             // that this kind has, of the draft's
    Q_PROPERTY(QString nameHint READ nameHint NOTIFY changed FINAL)
    Q_PROPERTY(QString providerLabel READ providerLabel NOTIFY changed FINAL)
    Q_PROPERTY(QVariant apps READ appChoices NOTIFY changed FINAL)           // {value, text}
    Q_PROPERTY(QVariant networks READ networks CONSTANT FINAL)
    Q_PROPERTY(QString openingTitle READ openingTitle NOTIFY changed FINAL)
    Q_PROPERTY(QString openingHelp READ openingHelp NOTIFY changed FINAL)
    Q_PROPERTY(QString symbol READ symbol NOTIFY changed FINAL)              // of the currency
public:
    using FormOf::FormOf;
    QString title() const;
    QString kindLabel() const { return accountKindLabel(kind()); }
    QString saveLabel() const { return isNew() ? QStringLiteral("Add account") : QStringLiteral("Save"); }
    QStringList fields() const;
    QString nameHint() const { return accountNameHint(kind()); }
    QString providerLabel() const { return kind() == AccountKind::Wallet ? QStringLiteral("Wallet") : QStringLiteral("UPI app"); }
    QVariantList appChoices() const;
    QVariantList networks() const;
    QString openingTitle() const;
    QString openingHelp() const;
    QString symbol() const;

protected:
    void start() override;
    void update() override;
    bool write(const QString &field, const QVariant &value) override;
    // mayRemove() asks this too, so deleting needs the same permission as saving.
    bool maySave() override { return may("accounts.admin", "change accounts"); }
    // The kind and the draft as it was opened go in as well, so a complaint can depend on either.
    Errors check() const override { return m_draft.complaints(kind(), m_opened); }
    Task<QVariant> store(AccountDraft draft) override;
    void stored(const QVariant &result) override;
    bool mayRemove() override;
    Confirmation removal() const override;
    Task<> erase() override;

private:
    // Nothing in this class fills m_accountId after an account is added, and stored() relies on
    // that to say "added" and not "saved".
    bool isNew() const { return m_accountId.isEmpty(); }
    AccountKind kind() const;
    QString gone(const QString &done) const;
    // Each kind but Wallet gets the UPI apps. appChoices() and write() share this table, so the
    // name that is filled in matches the label chosen.
    const CodeLabels &apps() const { return kind() == AccountKind::Wallet ? walletApps() : upiApps(); }

    QString m_accountId;
    // An int for QML, cast back in kind(), so it must hold the value of an AccountKind.
    int m_newKind = int(AccountKind::Other);
    // Set in store() before it waits and read in stored() once the change is through.
    bool m_isArchivedNow = false;            // by what is saved
    Shown<ById<MoneyAccount>> m_accounts;
};
