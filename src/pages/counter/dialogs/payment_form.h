#pragma once
#include "features/hardware/customer_display.h"
#include "features/selling/payment_draft.h"
#include "pages/dialogs/dialog_form.h"
#include <QPointer>
#include <QtQml/qqmlregistration.h>

class BillFlow;

// How one bill is paid. Everything shown follows from the draft, anew after each change.
class PaymentForm : public DialogForm {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by those who ask.")
    Q_PROPERTY(QString symbol READ symbol CONSTANT FINAL)
    Q_PROPERTY(QString action READ action CONSTANT FINAL)
    Q_PROPERTY(bool canSplit READ canSplit CONSTANT FINAL)
    Q_PROPERTY(QString due READ due NOTIFY changed FINAL)
    Q_PROPERTY(QString dueNote READ dueNote NOTIFY changed FINAL)            // what else is in it
    Q_PROPERTY(QString paidNote READ paidNote NOTIFY changed FINAL)          // of a bill that is corrected: what is still to be paid or given back
    Q_PROPERTY(QString toCollect READ toCollect NOTIFY changed FINAL)        // now, where that is anything
    Q_PROPERTY(QString customer READ customer NOTIFY customerChanged FINAL)
    Q_PROPERTY(QVariant methods READ methods NOTIFY customerChanged FINAL)        // {id, icon, label, hint}
    Q_PROPERTY(bool offersCredit READ offersCredit NOTIFY customerChanged FINAL)  // to somebody who is still to be picked
    Q_PROPERTY(QString account READ account WRITE setAccount NOTIFY changed FINAL)
    Q_PROPERTY(bool split READ isSplit WRITE setSplit NOTIFY changed FINAL)
    Q_PROPERTY(QString note READ note NOTIFY changed FINAL)
    Q_PROPERTY(bool noteWarns READ noteWarns NOTIFY changed FINAL)

    Q_PROPERTY(bool countsCash READ countsCash CONSTANT FINAL)               // where it is paid in cash
    Q_PROPERTY(bool asksForCash READ asksForCash NOTIFY changed FINAL)
    Q_PROPERTY(QString cash READ cash WRITE setCash NOTIFY changed FINAL)
    Q_PROPERTY(qint64 received READ received NOTIFY changed FINAL)           // in paise; -1 while it is no amount
    Q_PROPERTY(QVariantList cashNotes READ cashNotes CONSTANT FINAL)         // {label, text, amount}
    Q_PROPERTY(QString change READ change NOTIFY changed FINAL)              // or what is missing
    Q_PROPERTY(bool isShort READ isShort NOTIFY changed FINAL)
    Q_PROPERTY(QString upiId READ upiId NOTIFY changed FINAL)
    Q_PROPERTY(QString upiLink READ upiLink NOTIFY changed FINAL)

    Q_PROPERTY(QVariantMap parts READ parts NOTIFY changed FINAL)            // typed, by account
    Q_PROPERTY(int left READ left NOTIFY changed FINAL)                      // to pay: above, below or exactly 0
    Q_PROPERTY(QString leftText READ leftText NOTIFY changed FINAL)
    Q_PROPERTY(bool canSave READ canSave NOTIFY changed FINAL)
    Q_PROPERTY(QString keepLabel READ keepLabel NOTIFY changed FINAL)        // "Keep ₹20 as tip"; empty: there is no change to keep
    Q_PROPERTY(QString tipBack READ tipBack NOTIFY changed FINAL)            // takes that back; empty: nothing was kept
public:
    PaymentForm(PaymentRequest request, std::weak_ptr<BillFlow> flow) : m_draft(std::move(request)), m_flow(std::move(flow)) {}

    QString symbol() const { return m_draft.request.symbol.trimmed(); }
    QString action() const { return m_draft.request.action; }
    bool canSplit() const { return m_draft.request.total > 0; }
    QString due() const { return money(m_draft.due()); }
    QString dueNote() const;
    QString paidNote() const;
    QString toCollect() const { return money(m_draft.toCollect()); }
    QString customer() const { return m_draft.customer ? m_draft.customer->name : QString(); }
    QVariantList methods() const;
    bool offersCredit() const { return !m_draft.customer && m_draft.request.canPickCustomer && !m_flow.expired(); }
    QString account() const { return m_draft.account; }
    bool isSplit() const { return m_draft.split; }
    QString note() const;
    bool noteWarns() const;

    bool countsCash() const { return m_draft.inCash().asksForCash(); }
    bool asksForCash() const { return m_draft.asksForCash(); }
    QString cash() const { return m_draft.cash; }
    qint64 received() const { return m_draft.cashReceived().value_or(-1); }
    QVariantList cashNotes() const;
    QString change() const { return received() < 0 ? QString() : money(std::abs(received() - m_draft.toCollect())); }
    bool isShort() const { return received() < m_draft.toCollect(); }
    QString upiId() const { return m_draft.upiId().value_or(QString()); }
    QString upiLink() const { return m_draft.upiLink(); }

    QVariantMap parts() const;
    int left() const;
    QString leftText() const;
    bool canSave() const { return m_draft.canSave(); }
    QString keepLabel() const;
    QString tipBack() const;

    void setAccount(const QString &id) { set(&PaymentDraft::account, id); }
    void setSplit(bool split) { set(&PaymentDraft::split, split); }
    void setCash(const QString &text) { set(&PaymentDraft::cash, text); }
    Q_INVOKABLE void setPart(const QString &accountId, const QString &text);
    Q_INVOKABLE void putRestOn(const QString &accountId);
    Q_INVOKABLE void keepChange();                       // as a tip
    Q_INVOKABLE void takeTipBack() { set(&PaymentDraft::tip, m_firstTip); }
    Q_INVOKABLE bool chooseNext(int step);               // the method below or above, if there is one
    Q_INVOKABLE void pickCustomer() { launch(pickCustomerNow(this)); }
    void refuseDish() override;
    Q_INVOKABLE void save();

signals:
    void changed();
    void customerChanged();

protected:
    void start() override;

private:
    void showGuest();
    static Task<> pickCustomerNow(QPointer<PaymentForm> form);
    template <class Value>
    void set(Value PaymentDraft::*member, std::type_identity_t<Value> value)
    {
        m_draft.*member = std::move(value);
        emit changed();
    }
    QString money(qint64 paise) const;
    QString hintFor(const MoneyAccount &account) const;

    PaymentDraft m_draft;
    qint64 m_firstTip = m_draft.tip;
    std::weak_ptr<BillFlow> m_flow;
    std::shared_ptr<CustomerDisplay> m_display;
    std::optional<DisplayPayment> m_shownToGuest;
};
