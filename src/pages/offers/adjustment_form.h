/*
 * Declares the editable draft of a charge or discount and the form around it. The draft adds the
 * typed text to the stored rule, and rule() leads back from it. Checking and saving both go
 * through rule(), so what is checked is also what is sent.
 */
#pragma once
// One charge or discount that the cashier finds ready; a charge may also come by itself.
#include "pages/offers/rule_form.h"
#include <QtQml/qqmlregistration.h>

struct AdjustmentDraft : Adjustment {
    Q_GADGET
    Q_PROPERTY(QString name MEMBER name FINAL)
    Q_PROPERTY(Amount amount MEMBER amount FINAL)
    Q_PROPERTY(QString value MEMBER typedValue FINAL)
    Q_PROPERTY(bool automatic MEMBER automatic FINAL)
    Q_PROPERTY(QVariantList orderTypes READ typeList WRITE setTypes FINAL)
    Q_PROPERTY(bool active MEMBER active FINAL)
public:
    // Kept as text so that half-typed input survives; the inherited value may lag behind it until
    // rule() parses it.
    QString typedValue;

    QVariantList typeList() const { return listOf(orderTypes); }
    void setTypes(const QVariantList &types) { orderTypes = setOf<OrderTypes>(types); }
    Adjustment rule() const;                                 // that it comes to
    // Compares the typed text too, so "10" and "10.0" count as different drafts.
    bool operator==(const AdjustmentDraft &) const = default;
};

class AdjustmentForm : public FormOf<AdjustmentDraft, RuleForm> {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool isCharge MEMBER m_isCharge FINAL)
    Q_PROPERTY(QString noun READ noun NOTIFY changed FINAL)              // "Charge"
    Q_PROPERTY(bool inMoney READ isInMoney NOTIFY changed FINAL)
    Q_PROPERTY(QString valueHelp READ valueHelp NOTIFY changed FINAL)
public:
    using FormOf::FormOf;
    QString noun() const { return ruleNoun(kind()); }
    bool isInMoney() const { return m_draft.amount == Amount::Fixed; }
    QString valueHelp() const { return ::valueHelp(m_draft.amount, kind(), symbol()); }

protected:
    // m_isCharge decides the wording, the checks and which list update() searches, so it has to be
    // set before the rule is loaded.
    RuleKind kind() const override { return m_isCharge ? RuleKind::Charge : RuleKind::Discount; }
    RuleProblems problems() const override { return problemsOf(m_draft.rule(), kind()); }
    JsonObject ruleJson() const override { return m_draft.rule().toJson(); }
    void update() override;
    bool write(const QString &field, const QVariant &value) override;
    // Not a coroutine itself: it passes on the task of storeRule(), which the attribute tells
    // Clang.
    [[clang::coro_wrapper]] Task<QVariant> store(AdjustmentDraft) override { return storeRule(); }
    Confirmation removal() const override;

private:
    bool m_isCharge = false;
};
