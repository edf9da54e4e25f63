#pragma once
// Bills that a shot of the counter opens:  CounterWindow { bill: "sent" }
#include <QObject>
#include <QVariant>

class BillsToOpen : public QObject {
    Q_OBJECT
public:
    using QObject::QObject;
    Q_INVOKABLE QVariant start(const QObject *page, const QString &bill) const;
};
