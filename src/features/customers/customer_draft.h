#pragma once
// A customer as somebody typed them into a form, and the customer that it makes or what to correct first.
#include "features/data/customer.h"
#include <QObject>

struct CustomerDraft {
    Q_GADGET
    Q_PROPERTY(QString name MEMBER name FINAL)
    Q_PROPERTY(QString phone MEMBER phone FINAL)
    Q_PROPERTY(QString email MEMBER email FINAL)
    Q_PROPERTY(QString address MEMBER address FINAL)
    Q_PROPERTY(QString map MEMBER map FINAL)                 // a link or coordinates
    Q_PROPERTY(QString gstin MEMBER gstin FINAL)
    Q_PROPERTY(QString creditLimit MEMBER creditLimit FINAL)
    Q_PROPERTY(QString note MEMBER note FINAL)
    Q_PROPERTY(int birthday MEMBER birthday FINAL)           // a DayOfYear's code; 0: none
    Q_PROPERTY(int anniversary MEMBER anniversary FINAL)
    Q_PROPERTY(bool archived MEMBER archived FINAL)
    Q_PROPERTY(QString opening MEMBER opening FINAL)         // of a new one: what they owe …
    Q_PROPERTY(bool paidAhead MEMBER paidAhead FINAL)        // … or have paid in advance
public:
    QString name = {}, phone = {}, email = {}, address = {}, map = {}, gstin = {}, creditLimit = {}, note = {};
    int birthday = 0, anniversary = 0;
    bool archived = false;
    QString opening = {};
    bool paidAhead = false;

    static CustomerDraft of(const Customer &customer);
    Customer customer() const;                               // without an id
    qint64 openingBalance() const;
    // By field. What is as it was `before` isn't looked at: it may have come from elsewhere. A new one's was an empty draft.
    QList<std::pair<QString, QString>> complaints(const CustomerDraft &before) const;
    bool operator==(const CustomerDraft &) const = default;
};
