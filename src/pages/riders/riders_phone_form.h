#pragma once
// The number that customers may call while the rider brings their order.
#include "pages/dialogs/dialog_form.h"
#include <QtQml/qqmlregistration.h>

class RidersPhoneForm : public DialogForm {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by those who ask.")
    Q_PROPERTY(QString digits MEMBER m_digits NOTIFY changed FINAL)
    Q_PROPERTY(bool canSave READ canSave NOTIFY changed FINAL)
public:
    explicit RidersPhoneForm(QString digits) : m_digits(std::move(digits)) {}
    bool canSave() const { return m_digits.size() == 10; }
    Q_INVOKABLE void save() { emit answered("+91" + m_digits); }
    Q_INVOKABLE void skip() { emit answered(QString("")); }

signals:
    void changed();

private:
    QString m_digits;
};
