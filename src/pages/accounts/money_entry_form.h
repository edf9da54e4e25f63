/*
 * Declares the draft of a money entry and the form that edits it. The draft's mode drives the
 * form: title, save label, account label and note hint are derived from it on each read, so they
 * can't disagree. accounts() and targets() share one helper and differ only in which id of the
 * draft counts as chosen.
 */
#pragma once
// Money that comes into an account or goes out of it without a bill, or moves to another one. Once it is saved the next can follow.
#include "features/data/money_models.h"
#include "pages/forms/record_form.h"
#include <QtQml/qqmlregistration.h>

struct MoneyEntryDraft {
    Q_GADGET
    Q_PROPERTY(int mode MEMBER mode FINAL)
    Q_PROPERTY(QString amount MEMBER amount FINAL)
    Q_PROPERTY(QString accountId MEMBER accountId FINAL)
    Q_PROPERTY(QString toId MEMBER toId FINAL)
    Q_PROPERTY(QString note MEMBER note FINAL)
public:
    // Holds a MoneyEntryMode as a plain int for QML; title() and store() cast it back, so it must
    // be one of that enum's values.
    int mode = 0;
    // The amount stays as typed and becomes paise only in check() and store(). toId is the
    // receiving account of a transfer.
    QString amount, accountId, toId, note;
    bool operator==(const MoneyEntryDraft &) const = default;
};

class MoneyEntryForm : public FormOf<MoneyEntryDraft> {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(int mode MEMBER m_firstMode FINAL)                            // that it begins with
    Q_PROPERTY(QString accountId MEMBER m_firstAccount FINAL)                // likewise; empty: cash
    Q_PROPERTY(QVariant modes READ modes CONSTANT FINAL)                     // {value, text}
    Q_PROPERTY(bool moves READ moves NOTIFY changed FINAL)                   // to another account
    Q_PROPERTY(QString title READ title NOTIFY changed FINAL)
    Q_PROPERTY(QString saveLabel READ saveLabel NOTIFY changed FINAL)
    Q_PROPERTY(QString accountLabel READ accountLabel NOTIFY changed FINAL)
    Q_PROPERTY(QString noteHint READ noteHint NOTIFY changed FINAL)
    Q_PROPERTY(QVariant accounts READ accounts NOTIFY changed FINAL)         // {value, text}
    Q_PROPERTY(QString accountName READ accountName NOTIFY changed FINAL)    // also of one that a phone doesn't offer, because it is archived
    Q_PROPERTY(QVariant targets READ targets NOTIFY changed FINAL)
    Q_PROPERTY(QString symbol READ symbol NOTIFY changed FINAL)              // of the currency
public:
    // Gives QML the MoneyEntryMode values under its own names. They are taken from that enum, so
    // the two can't drift apart and the casts hold.
    enum Mode { MoneyIn = int(MoneyEntryMode::MoneyIn), MoneyOut = int(MoneyEntryMode::MoneyOut), Transfer = int(MoneyEntryMode::Transfer) };
    Q_ENUM(Mode)

    using FormOf::FormOf;
    // Only typed text counts as unsaved; a changed mode or account alone doesn't.
    bool isUnsaved() const override { return !m_draft.amount.isEmpty() || !m_draft.note.isEmpty(); }
    QVariantList modes() const;
    bool moves() const { return m_draft.mode == Transfer; }
    QString title() const { return moneyEntryModeLabel(MoneyEntryMode(m_draft.mode)); }
    // Lowers the whole title, so a label "Money in" would give "Save money in".
    QString saveLabel() const { return "Save " + title().toLower(); }
    QString accountLabel() const { return moves() ? QStringLiteral("From") : QStringLiteral("Account"); }
    QString noteHint() const { return moves() ? QStringLiteral("Cash deposited in bank") : QString(); }
    QVariantList accounts() const { return choicesWith(m_draft.accountId); }
    QString accountName() const;
    QVariantList targets() const { return choicesWith(m_draft.toId); }
    QString symbol() const;

protected:
    void start() override;
    // Recording money asks for "accounts", while AccountForm asks for "accounts.admin" to change
    // an account.
    bool maySave() override { return may("accounts", "record money"); }
    Errors check() const override;
    Task<QVariant> store(MoneyEntryDraft draft) override;
    void stored(const QVariant &result) override;

private:
    QVariantList choicesWith(const QString &chosenId) const;

    // These two are set from QML and have to be there before start() copies them into the draft.
    int m_firstMode = MoneyIn;
    QString m_firstAccount;
    // Read once in start() and kept, as choicesWith() needs it on each call.
    bool m_isTouch = false;
    Shown<ById<MoneyAccount>> m_accounts;
};
