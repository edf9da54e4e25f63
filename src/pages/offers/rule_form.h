#pragma once
// What the form of an offer shares with that of a charge or discount.
#include "features/offers/offer_forms.h"
#include "pages/forms/record_form.h"

class RuleForm : public RecordForm {
    Q_OBJECT
    Q_PROPERTY(QString ruleId MEMBER m_ruleId FINAL)                             // empty: a new one
    Q_PROPERTY(QString symbol READ symbol NOTIFY changed FINAL)                  // of the currency, for fields
    Q_PROPERTY(QVariantList amounts READ amounts NOTIFY changed FINAL)           // value, text
    Q_PROPERTY(QVariantList orderTypes READ orderTypes CONSTANT FINAL)
public:
    using RecordForm::RecordForm;
    QString symbol() const;
    QVariantList amounts() const;
    QVariantList orderTypes() const;

protected:
    virtual RuleKind kind() const = 0;
    virtual RuleProblems problems() const = 0;               // of what is typed
    virtual JsonObject ruleJson() const = 0;

    void start() override;
    void update() override;
    bool maySave() override;
    bool mayRemove() override;
    Errors check() const override;
    Task<QVariant> storeRule();
    void stored(const QVariant &result) override;
    Task<> erase() override;

    QString m_ruleId;

private:
    JsonObject m_was;                                        // the rule that the form was filled with
};

// Order types and weekdays, as controls take and give them.
template <class Set>
QVariantList listOf(const Set &set)
{
    QVariantList list;
    for (const auto one : set)
        list << int(one);
    return list;
}
template <class Set>
Set setOf(const QVariantList &list)
{
    Set set;
    for (const QVariant &one : list)
        set.insert(typename Set::value_type(one.toInt()));
    return set;
}
