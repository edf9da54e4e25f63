/*
 * Takes a phone number as bare digits and answers with one string, the prefix in front, or with an
 * empty string when the question is skipped. The country passed in decides the prefix, how many
 * digits are needed and whether a leading zero is dropped.
 */
#pragma once
// The number that customers may call while the rider brings their order.
#include "features/auth/sign_in_rules.h"
#include "pages/dialogs/dialog_form.h"
#include <QtQml/qqmlregistration.h>

class RidersPhoneForm : public DialogForm {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by those who ask.")
    Q_PROPERTY(QString digits MEMBER m_digits NOTIFY changed FINAL)
    Q_PROPERTY(bool canSave READ canSave NOTIFY changed FINAL)
    Q_PROPERTY(QString prefix READ prefix CONSTANT FINAL)    // "+91"
    Q_PROPERTY(int mostDigits READ mostDigits CONSTANT FINAL)
public:
    RidersPhoneForm(const QString &known, const QString &country);           // `known`: with the prefix or without
    bool canSave() const { return isIndian() ? m_digits.size() == 10 : m_digits.size() >= 7; }
    int mostDigits() const { return m_country ? SignInRules::maxDigits(*m_country) : 10; }
    QString prefix() const { return '+' + (m_country ? m_country->dial : QStringLiteral("91")); }
    // Outside India one leading zero goes, as it is not dialled after the prefix: 0123456 with
    // dial code 44 is answered as +44123456.
    Q_INVOKABLE void save() { emit answered(prefix() + (!isIndian() && m_digits.startsWith('0') ? m_digits.mid(1) : m_digits)); }
    Q_INVOKABLE void skip() { emit answered(QString("")); }

signals:
    void changed();

private:
    // A country that was not found counts as India, in step with the 91 and the 10 that prefix and
    // mostDigits fall back to.
    bool isIndian() const { return !m_country || m_country->code == u"IN"; }

    QString m_digits;
    const Country *m_country;                // of the restaurant
};
