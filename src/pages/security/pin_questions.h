#pragma once
// Questions that a PIN answers: one's own before something guarded, a manager's for what one may not do alone, a new one.
#include "features/security/pin_policy.h"
#include "pages/dialogs/dialog_form.h"
#include <QtQml/qqmlregistration.h>

// Before a guarded act, on phones and tablets. True at once where nothing guards it.
Task<bool> requirePin(const QObject *page, PinAction action);
Task<bool> askMyPin(const QObject *page, QString message);
// Before the PIN or the lock is changed; one typed within the last minute is enough.
Task<bool> askBeforePinChange(const QObject *page);

// What the cloud account approves in a manager's name: the approval's id goes with the change. Nothing when nobody approved.
enum class ApprovalAct { CancelBill, ChangeKot, CancelTable };
Task<std::optional<QString>> askManagerApproval(const QObject *page, ApprovalAct act, QString restaurantId);

// The PIN itself is typed into a PinEntry of the dialog, which answers once that opens.
class PinForm : public DialogForm {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by those who ask.")
    Q_PROPERTY(QString message MEMBER m_message CONSTANT FINAL)
public:
    explicit PinForm(QString message) : m_message(std::move(message)) {}
    Q_INVOKABLE void accept() { emit answered(true); }

private:
    QString m_message;
};

class ApprovalForm : public DialogForm {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by those who ask.")
    Q_PROPERTY(QString message READ message CONSTANT FINAL)
    Q_PROPERTY(QString error MEMBER m_error NOTIFY changed FINAL)
    Q_PROPERTY(QString advice MEMBER m_advice NOTIFY changed FINAL)          // how the next try can work
    Q_PROPERTY(bool busy MEMBER m_busy NOTIFY changed FINAL)
public:
    ApprovalForm(ApprovalAct act, QString restaurantId) : m_act(act), m_restaurantId(std::move(restaurantId)) {}
    QString message() const;
    Q_INVOKABLE void approve(const QString &pin);
    Q_INVOKABLE void typing();               // what was wrong no longer shows

signals:
    void changed();
    void refused();                          // the field empties

private:
    static Task<> check(QPointer<ApprovalForm> self, QString pin);

    const ApprovalAct m_act;
    const QString m_restaurantId;
    QString m_error, m_advice;
    bool m_busy = false;
};

// Chooses a PIN: typed once, and again to be sure.
class NewPinForm : public DialogForm {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by those who ask.")
    Q_PROPERTY(QString title READ title NOTIFY changed FINAL)
    Q_PROPERTY(QString hint READ hint NOTIFY changed FINAL)
    Q_PROPERTY(int typed READ typed NOTIFY changed FINAL)
    Q_PROPERTY(int dots READ dots NOTIFY changed FINAL)
    Q_PROPERTY(QString message MEMBER m_message NOTIFY changed FINAL)
    Q_PROPERTY(bool confirming READ isConfirming NOTIFY changed FINAL)
    Q_PROPERTY(bool busy MEMBER m_busy NOTIFY changed FINAL)
public:
    NewPinForm(QString restaurantId, bool replaces) : m_restaurantId(std::move(restaurantId)), m_replaces(replaces) {}
    QString title() const;
    QString hint() const;
    int typed() const { return int(m_digits.size()); }
    int dots() const;
    bool isConfirming() const { return !m_first.isEmpty(); }
    Q_INVOKABLE void type(const QString &digit);
    Q_INVOKABLE void backspace();
    Q_INVOKABLE void clear();
    Q_INVOKABLE void next();

signals:
    void changed();
    void missed();

private:
    static Task<> store(QPointer<NewPinForm> self);
    void fail(const QString &message, bool startsAgain);

    const QString m_restaurantId;
    const bool m_replaces;
    QString m_first, m_digits, m_message;
    bool m_busy = false;
};
