#pragma once
// The code of whoever told a new owner about Tillora: another owner, or a sales agent.
#include "pages/forms/record_form.h"
#include <QtQml/qqmlregistration.h>

struct ReferralCodeDraft {
    Q_GADGET
    Q_PROPERTY(QString code MEMBER code FINAL)
public:
    QString code;
    bool operator==(const ReferralCodeDraft &) const = default;
};

class ReferralCodeForm : public FormOf<ReferralCodeDraft> {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString problem MEMBER m_problem NOTIFY changed FINAL)        // why it wasn't taken
public:
    using FormOf::FormOf;

protected:
    void start() override {}
    bool maySave() override;
    Errors check() const override;
    Task<QVariant> store(ReferralCodeDraft draft) override;

private:
    QString m_problem;
};
