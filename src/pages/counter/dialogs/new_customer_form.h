/*
 * Checks what was typed and saves it, telling QML through changed() of errors and of a save under
 * way. save() is the way in; saveNow() is static and takes a QPointer, so that it can outlive the
 * form that started it.
 */
#pragma once
#include "features/data/customer.h"
#include "pages/dialogs/dialog_form.h"
#include <QPointer>
#include <QtQml/qqmlregistration.h>

// A new customer of the restaurant, saved before the dialog closes.
class NewCustomerForm : public DialogForm {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by those who ask.")
    Q_PROPERTY(QString nameError MEMBER m_nameError NOTIFY changed FINAL)
    Q_PROPERTY(QString phoneError MEMBER m_phoneError NOTIFY changed FINAL)
    Q_PROPERTY(bool saving MEMBER m_saving NOTIFY changed FINAL)
public:
    NewCustomerForm(QString restaurantId, bool takesKnown) : m_restaurantId(std::move(restaurantId)), m_takesKnown(takesKnown) {}
    Q_INVOKABLE void save(const QString &name, const QString &phone, const QString &address);

signals:
    void changed();

private:
    static Task<> saveNow(QPointer<NewCustomerForm> form, Customer customer);
    void setSaving(bool saving);

    QString m_restaurantId, m_nameError, m_phoneError;
    // With m_takesKnown a number already on record is answered with that customer, without a
    // question.
    bool m_takesKnown, m_saving = false;
};
