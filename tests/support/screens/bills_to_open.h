#pragma once
// Bills that a shot of the counter opens:  CounterWindow { bill: "sent" }
#include <QObject>
#include <QVariant>

struct BillStart;
class Till;

class BillsToOpen : public QObject {
    Q_OBJECT
public:
    using QObject::QObject;
    Q_INVOKABLE QVariant start(const QObject *page, const QString &bill) const;
    Q_INVOKABLE void renameDishes(const QObject *page) const;   // long, and in Indian scripts
    Q_INVOKABLE void photographDishes(const QObject *page) const;   // every third one
    Q_INVOKABLE void sell(const QObject *page) const;   // a few of today
};

void openBill(Till &till, const QString &place, const BillStart &start);   // over the first page of a place of the shell
