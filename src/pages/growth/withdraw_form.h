/*
 * Takes the details for paying out the wallet's available money: a UPI ID, and a PAN with its name
 * where that is asked. The draft holds only what is typed; the amount is not part of it but is
 * read from the wallet. The overrides plug this form's start, checks and storing into FormOf,
 * which holds the draft.
 */
#pragma once
// Where the whole wallet is paid to, and whose tax it is where some is kept back.
#include "features/growth/referral_wallet.h"
#include "pages/forms/record_form.h"
#include <QtQml/qqmlregistration.h>

struct WithdrawDraft {
    Q_GADGET
    Q_PROPERTY(QString upi MEMBER upi FINAL)
    Q_PROPERTY(QString pan MEMBER pan FINAL)
    Q_PROPERTY(QString panName MEMBER panName FINAL)
public:
    QString upi, pan, panName;
    bool operator==(const WithdrawDraft &) const = default;
};

class WithdrawForm : public FormOf<WithdrawDraft> {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QVariant wallet MEMBER m_given FINAL)                         // Wallet
    Q_PROPERTY(QString amount READ amount NOTIFY changed FINAL)
    Q_PROPERTY(QString sampleUpi READ sampleUpi CONSTANT FINAL)
    Q_PROPERTY(bool asksPan MEMBER m_asksPan NOTIFY changed FINAL)
    Q_PROPERTY(QString whyPan READ whyPan NOTIFY changed FINAL)
    Q_PROPERTY(bool hasPan READ hasPan NOTIFY changed FINAL)                 // from before
    Q_PROPERTY(QString problem MEMBER m_problem NOTIFY changed FINAL)        // why it wasn't taken
public:
    using FormOf::FormOf;
    QString amount() const { return walletMoney(m_wallet.available); }
    QString sampleUpi() const { return QStringLiteral("asha@okaxis"); }
    QString whyPan() const;
    // A missing PAN and an empty one both count as none. The first test guards the second, which
    // dereferences it.
    bool hasPan() const { return m_wallet.pan && !m_wallet.pan->isEmpty(); }

protected:
    void start() override;
    bool maySave() override;
    Errors check() const override;
    Task<QVariant> store(WithdrawDraft draft) override;

private:
    // Written directly by the wallet property, without a signal; the getters read m_wallet
    // instead.
    QVariant m_given;
    Wallet m_wallet;
    bool m_asksPan = false;
    QString m_problem;
};
