#pragma once
// What the cart pane shows around the lines of an open bill. It differs with the kind of bill.
#include <QVariant>
#include <QtQml/qqmlregistration.h>

class BillFlow;
struct CartPoints;

// Which bill is open, and how the order reaches its guest.
struct CartHeadView {
    Q_GADGET
    QML_ANONYMOUS
    Q_PROPERTY(QString title MEMBER title FINAL)
    Q_PROPERTY(bool canPutAside MEMBER canPutAside FINAL)                // it is an order that can: with the next three
    Q_PROPERTY(bool canHold MEMBER canHold FINAL)
    Q_PROPERTY(bool canSend MEMBER canSend FINAL)
    Q_PROPERTY(QString sendLabel MEMBER sendLabel FINAL)
    Q_PROPERTY(bool hasClear MEMBER hasClear FINAL)
    Q_PROPERTY(bool canClear MEMBER canClear FINAL)
    Q_PROPERTY(bool hasType MEMBER hasType FINAL)
    Q_PROPERTY(int type MEMBER type FINAL)
    Q_PROPERTY(QVariantList platforms MEMBER platforms FINAL)            // value, text
    Q_PROPERTY(QString platform MEMBER platform FINAL)
    Q_PROPERTY(QString platformOrder MEMBER platformOrder FINAL)
    Q_PROPERTY(QString platformFees MEMBER platformFees FINAL)
    Q_PROPERTY(QString table MEMBER table FINAL)
    Q_PROPERTY(bool canPickTable MEMBER canPickTable FINAL)
    Q_PROPERTY(QStringList newPlatforms MEMBER newPlatforms FINAL)       // that we know, and that aren't set up
    Q_PROPERTY(QString brand MEMBER brand FINAL)                         // the colour of the chosen app
    Q_PROPERTY(bool isOfTable MEMBER isOfTable FINAL)                    // the bill of its guests
    Q_PROPERTY(bool isResumed MEMBER isResumed FINAL)                    // it was a saved cart
    Q_PROPERTY(bool showsQr MEMBER showsQr FINAL)                        // guests can pay by one
public:
    QString title;
    bool canPutAside = false, canHold = false, canSend = false;
    QString sendLabel;
    bool hasClear = false, canClear = false, hasType = false;
    int type = 0;
    QVariantList platforms;
    QString platform, platformOrder, platformFees, table;
    bool canPickTable = false;
    QStringList newPlatforms;
    QString brand;
    bool isOfTable = false, isResumed = false, showsQr = false;
    bool operator==(const CartHeadView &) const = default;
};
CartHeadView cartHead(const BillFlow &flow);

struct CartCustomerView {
    Q_GADGET
    QML_ANONYMOUS
    Q_PROPERTY(bool canPick MEMBER canPick FINAL)
    Q_PROPERTY(QString name MEMBER name FINAL)
    Q_PROPERTY(QString initials MEMBER initials FINAL)
    Q_PROPERTY(QString detail MEMBER detail FINAL)
    Q_PROPERTY(bool warns MEMBER warns FINAL)
    Q_PROPERTY(QString points MEMBER points FINAL)                       // empty where none can be used
    Q_PROPERTY(bool usesPoints MEMBER usesPoints FINAL)
public:
    bool canPick = false;
    QString name, initials, detail;
    bool warns = false;
    QString points;
    bool usesPoints = false;
    bool operator==(const CartCustomerView &) const = default;
};
CartCustomerView cartCustomer(const BillFlow &flow, const CartPoints &points);

struct CartOptionsView {
    Q_GADGET
    QML_ANONYMOUS
    Q_PROPERTY(bool isEmpty MEMBER isEmpty FINAL)
    Q_PROPERTY(QString lines MEMBER lines FINAL)
    Q_PROPERTY(QString quantity MEMBER quantity FINAL)
    Q_PROPERTY(bool hasOptions MEMBER hasOptions FINAL)
    Q_PROPERTY(QString note MEMBER note FINAL)
    Q_PROPERTY(QString noteAction MEMBER noteAction FINAL)
    Q_PROPERTY(QString noteHint MEMBER noteHint FINAL)
    Q_PROPERTY(bool hasSums MEMBER hasSums FINAL)
    Q_PROPERTY(bool mayDiscount MEMBER mayDiscount FINAL)                // this person, on such a bill …
    Q_PROPERTY(bool canDiscount MEMBER canDiscount FINAL)                // … which has something on it
    Q_PROPERTY(QString saved MEMBER saved FINAL)                         // "You saved ₹20 on this bill"
    Q_PROPERTY(QString total MEMBER total FINAL)
    Q_PROPERTY(bool canTip MEMBER canTip FINAL)
    Q_PROPERTY(QString tip MEMBER tip FINAL)                             // "Tip · 10% · Pool"; empty: there is none
    Q_PROPERTY(QString tipAmount MEMBER tipAmount FINAL)
    Q_PROPERTY(QString toPay MEMBER toPay FINAL)                         // with the tip
public:
    bool isEmpty = true;
    QString lines, quantity;
    bool hasOptions = false;
    QString note, noteAction, noteHint;
    bool hasSums = false, mayDiscount = false, canDiscount = false;
    QString saved, total;
    bool canTip = false;
    QString tip, tipAmount, toPay;
    bool operator==(const CartOptionsView &) const = default;
};
CartOptionsView cartOptions(const BillFlow &flow);

struct SaveBarView {
    Q_GADGET
    QML_ANONYMOUS
    Q_PROPERTY(QString count MEMBER count FINAL)                         // "Total · 3 items"
    Q_PROPERTY(QString items MEMBER items FINAL)
    Q_PROPERTY(QString total MEMBER total FINAL)
    Q_PROPERTY(bool enabled MEMBER enabled FINAL)
    Q_PROPERTY(bool busy MEMBER busy FINAL)
    Q_PROPERTY(QString save MEMBER save FINAL)
    Q_PROPERTY(QString saveIcon MEMBER saveIcon FINAL)
    Q_PROPERTY(QString secondary MEMBER secondary FINAL)                 // empty: there is no second way to save
    Q_PROPERTY(QString secondaryIcon MEMBER secondaryIcon FINAL)
    Q_PROPERTY(QString secondaryKey MEMBER secondaryKey FINAL)
public:
    QString count, items, total;
    bool enabled = false, busy = false;
    QString save, saveIcon, secondary, secondaryIcon, secondaryKey;
    bool operator==(const SaveBarView &) const = default;
};
SaveBarView saveBar(const BillFlow &flow);

// What the kitchen has for the table of this KOT.
struct SentLineView {
    Q_GADGET
    QML_ANONYMOUS
    Q_PROPERTY(QString quantity MEMBER quantity FINAL)
    Q_PROPERTY(QString name MEMBER name FINAL)
    Q_PROPERTY(QString kot MEMBER kot FINAL)
public:
    QString quantity, name, kot;
    bool operator==(const SentLineView &) const = default;
};
QVariantList kitchenLines(const BillFlow &flow);

QVariantList orderTypes();                   // value, text, icon
qint64 tipOn(const BillFlow &flow);
qint64 toCollect(const BillFlow &flow);      // with the tip, less what was paid already
bool sendsKot(const BillFlow &flow);         // for a table, when it is saved
