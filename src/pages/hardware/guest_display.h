#pragma once
// What guests read on their display: the last message of the till, in the words and amounts that they see.
#include "core/widgets/row_list.h"
#include "features/hardware/display_state.h"
#include <QVariant>
#include <QtQml/qqmlregistration.h>

struct GuestLine {
    Q_GADGET
    Q_PROPERTY(QString quantity MEMBER quantity FINAL)
    Q_PROPERTY(QString name MEMBER name FINAL)
    Q_PROPERTY(QString detail MEMBER detail FINAL)
    Q_PROPERTY(QString amount MEMBER amount FINAL)
public:
    QString place, quantity, name, detail, amount;
    const QString &key() const { return place; }
    bool operator==(const GuestLine &) const = default;
};

class GuestDisplay : public QObject {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QByteArray message READ message WRITE show NOTIFY changed FINAL)     // of the till; one that can't be read changes nothing
    Q_PROPERTY(Stage stage READ stage NOTIFY changed FINAL)
    Q_PROPERTY(QString name READ name NOTIFY changed FINAL)
    Q_PROPERTY(QString welcome READ welcome NOTIFY changed FINAL)
    Q_PROPERTY(QAbstractItemModel *lines READ lines CONSTANT FINAL)
    Q_PROPERTY(int latest MEMBER m_latest NOTIFY changed FINAL)              // of the lines: it was added or changed last
    Q_PROPERTY(QString items READ items NOTIFY changed FINAL)
    Q_PROPERTY(QVariantList sums READ sums NOTIFY changed FINAL)             // label and amount of each
    Q_PROPERTY(bool paid READ paid NOTIFY changed FINAL)
    Q_PROPERTY(QString due READ due NOTIFY changed FINAL)
    Q_PROPERTY(QString tipped READ tipped NOTIFY changed FINAL)              // "Bill ₹450 + tip ₹20"; empty without a tip
    Q_PROPERTY(QString upiLink READ upiLink NOTIFY changed FINAL)
    Q_PROPERTY(QString upiId READ upiId NOTIFY changed FINAL)
    Q_PROPERTY(QString given READ given NOTIFY changed FINAL)                // in cash; empty otherwise
    Q_PROPERTY(QString change READ change NOTIFY changed FINAL)
public:
    enum Stage { Idle, Cart, Pay, Done };    // as DisplayStage
    Q_ENUM(Stage)

    QByteArray message() const { return QByteArray::fromStdString(writeJson(m_state.toJson())); }
    void show(const QByteArray &message);
    Stage stage() const { return Stage(m_state.stage); }
    QString name() const { return m_state.name; }
    QString welcome() const { return m_state.message.isEmpty() ? QStringLiteral("Welcome") : m_state.message; }
    QAbstractItemModel *lines() { return &m_lines; }
    QString items() const;
    QVariantList sums() const;
    bool paid() const { return m_state.total + m_state.tip > 0; }        // else it is to be paid later
    QString due() const { return money(m_state.total + m_state.tip); }
    QString tipped() const;
    QString upiLink() const { return m_state.upiLink.value_or(QString()); }
    QString upiId() const { return m_state.upiId.value_or(QString()); }
    QString given() const { return m_state.received ? money(*m_state.received) : QString(); }
    QString change() const { return m_state.change > 0 ? money(m_state.change) : QString(); }

signals:
    void changed();

private:
    QString money(qint64 paise) const;

    DisplayState m_state;
    RowList<GuestLine> m_lines;
    int m_latest = -1;
};
