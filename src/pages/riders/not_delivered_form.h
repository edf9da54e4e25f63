/*
 * Gathers why a delivery failed into one text: the picked reason, or the rider's own words when
 * "Other" is picked.
 */
#pragma once
// Why an order comes back.
#include "pages/dialogs/dialog_form.h"
#include <QtQml/qqmlregistration.h>

class NotDeliveredForm : public DialogForm {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by those who ask.")
    Q_PROPERTY(QString label MEMBER m_label CONSTANT FINAL)
    Q_PROPERTY(QVariantList reasons READ reasons CONSTANT FINAL)             // {value, text}
    Q_PROPERTY(QString reason MEMBER m_reason NOTIFY changed FINAL)
    Q_PROPERTY(QString other MEMBER m_other NOTIFY changed FINAL)            // in the rider's own words
    Q_PROPERTY(bool asksOther READ asksOther NOTIFY changed FINAL)
    Q_PROPERTY(bool canSave READ canSave NOTIFY changed FINAL)
public:
    explicit NotDeliveredForm(QString label) : m_label(std::move(label)) {}
    QVariantList reasons() const;
    bool asksOther() const { return m_reason == u"Other"; }
    // Blanks alone are trimmed to nothing, so "Other" cannot be saved without words.
    bool canSave() const { return !answer().isEmpty(); }
    Q_INVOKABLE void save() { emit answered(answer()); }

signals:
    void changed();

private:
    QString answer() const { return asksOther() ? m_other.trimmed() : m_reason; }

    const QString m_label;
    // Starts with one of the texts from reasons(), so the form can be saved without touching it.
    QString m_reason = QStringLiteral("Customer not reachable"), m_other;
};
