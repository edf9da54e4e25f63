/*
 * Holds what the rider enters at the door and decides when it may be sent. QML writes the code and
 * calls takePhoto() and save(); the coroutines behind these fill in the photo or the refusal.
 * isReady() guards save(), and a successful step ends in answered(true).
 */
#pragma once
// At the door: the customer tells their code, and a photo shows where the order was left.
#include "features/delivery/delivery.h"
#include "pages/dialogs/dialog_form.h"
#include <QtQml/qqmlregistration.h>

class HandOverForm : public DialogForm {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by those who ask.")
    Q_PROPERTY(QString title READ title CONSTANT FINAL)
    Q_PROPERTY(QString customer READ customer CONSTANT FINAL)
    Q_PROPERTY(bool asksCode MEMBER m_asksCode NOTIFY changed FINAL)
    Q_PROPERTY(QString code READ code WRITE setCode NOTIFY changed FINAL)
    Q_PROPERTY(QString refusal MEMBER m_refusal NOTIFY changed FINAL)        // of the code before this one
    Q_PROPERTY(int refusals MEMBER m_refusals NOTIFY changed FINAL)
    Q_PROPERTY(bool needsPhoto READ needsPhoto CONSTANT FINAL)
    Q_PROPERTY(QString photo MEMBER m_photo NOTIFY changed FINAL)            // the file that shows; empty: none yet
    Q_PROPERTY(bool busy MEMBER m_isBusy NOTIFY changed FINAL)
    Q_PROPERTY(bool ready READ isReady NOTIFY changed FINAL)
public:
    HandOverForm(QString restaurantId, Delivery delivery, bool asksCode) : m_restaurantId(std::move(restaurantId)), m_delivery(std::move(delivery)), m_asksCode(asksCode) {}
    QString title() const;
    QString customer() const { return m_delivery.customerName.value_or(QString()); }
    QString code() const { return m_code; }
    void setCode(const QString &code);
    bool needsPhoto() const { return m_delivery.photoNeeded; }
    // Example: when a code is asked and a photo needed, "1234" alone is not enough; the uploaded
    // photo's key must be there too. With neither required the form is ready at once, unless it is
    // busy.
    bool isReady() const { return !m_isBusy && (!m_asksCode || m_code.size() == 4) && (!needsPhoto() || !m_photoKey.isEmpty()); }
    Q_INVOKABLE void takePhoto();
    Q_INVOKABLE void save();

signals:
    void changed();

private:
    // Static, with a QPointer in place of this, so that each can check whether the form still
    // exists after a wait.
    static Task<> upload(QPointer<HandOverForm> form);
    static Task<> deliver(QPointer<HandOverForm> form);

    const QString m_restaurantId;
    const Delivery m_delivery;
    bool m_asksCode, m_isBusy = false;
    // m_photo is the local file to show, m_photoKey the name under which the upload was stored;
    // only the key is sent.
    QString m_code, m_refusal, m_photo, m_photoKey;
    int m_refusals = 0;
};
