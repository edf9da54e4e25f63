#pragma once
// The restaurant's riders: who is on duty, where they are, and the cash that each of them carries.
#include "features/delivery/rider_duties.h"
#include "features/delivery/riders.h"
#include "pages/dialogs/dialog_form.h"
#include "pages/forms/restaurant_page.h"
#include <QTimer>
#include <QtQml/qqmlregistration.h>

class RidersController : public RestaurantPage {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool ready READ isReady NOTIFY changed FINAL)
    Q_PROPERTY(bool hasMap READ hasMap NOTIFY changed FINAL)                 // this person may know where they are
    Q_PROPERTY(QVariant riders READ riders NOTIFY changed FINAL)             // {uid, initials, name, onDuty, state, cash, last, takes}
    Q_PROPERTY(QVariant seen READ seen NOTIFY changed FINAL)                 // {uid, text, brings}
    Q_PROPERTY(QString whyNoneSeen READ whyNoneSeen NOTIFY changed FINAL)
public:
    explicit RidersController(QObject *parent = nullptr);
    bool isReady() const { return m_duties.isReady() && m_accounts.isReady() && m_deliveries.isReady(); }
    bool hasMap() const { return restaurant() && restaurant()->canTrackRiders(); }
    QVariantList riders() const;
    QVariantList seen() const;
    QString whyNoneSeen() const;
    Q_INVOKABLE void takeCash(const QString &riderId);
    Q_INVOKABLE void openMap(const QString &riderId);    // with the way to their first door

protected:
    void start() override;

private:
    QList<RiderRow> rows() const { return riderRows(riderAccountsOf(*m_accounts), *m_deliveries, *m_duties, m_staff); }
    static Task<> findStaff(QPointer<RidersController> self);
    static Task<> findPlaces(QPointer<RidersController> self);
    static Task<> take(QPointer<RidersController> self, Actor rider);
    void place(const RiderPosition &position);

    Shown<RiderDuties> m_duties;
    Shown<ById<MoneyAccount>> m_accounts;
    Shown<Deliveries> m_deliveries;
    QList<Actor> m_staff;                    // who may deliver; only the owner knows them all
    QList<RiderPosition> m_places;           // in the order in which they were first seen
    QHash<QString, LatLng> m_drops;          // where each goes first
    QString m_failure;                       // of the last look at the map
    QTimer m_look;
};

// Counts a rider's cash into the till. Whether it is all of it shows while the number is typed.
class TakeCashForm : public DialogForm {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by those who ask.")
    Q_PROPERTY(QString name MEMBER m_name CONSTANT FINAL)
    Q_PROPERTY(QString expected READ expected CONSTANT FINAL)
    Q_PROPERTY(QString symbol READ symbol CONSTANT FINAL)
    Q_PROPERTY(QString counted MEMBER m_counted WRITE setCounted NOTIFY changed FINAL)
    Q_PROPERTY(QString verdict READ verdict NOTIFY changed FINAL)            // or what is wrong with it
    Q_PROPERTY(bool warns READ warns NOTIFY changed FINAL)
public:
    TakeCashForm(QString name, CashWithRider expected, QString symbol);
    QString expected() const;
    QString symbol() const { return m_symbol.trimmed(); }
    void setCounted(const QString &text);
    QString verdict() const;
    bool warns() const;
    Q_INVOKABLE void save();

signals:
    void changed();

private:
    const QString m_name, m_symbol;
    const CashWithRider m_expected;
    QString m_counted, m_complaint;
};
