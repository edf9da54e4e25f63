/*
 * Declares the controller that QML binds the shell to, with the two list models it owns.
 * Properties are grouped by the signal that renews them: accountChanged for the restaurant,
 * placesChanged for what is offered, and one each for the current place, the setting and the sync
 * entry. QML calls the invokable methods, and the private show methods write the state and emit
 * the signals. Until a signed-in account has been seen the getters give empty values, so ready
 * tells whether they mean anything.
 */
#pragma once
// The frame around all pages of a signed-in person: where they can go, where they are, and what the cloud has.
#include "core/widgets/page_controller.h"
#include "core/widgets/row_list.h"
#include "features/auth/session_controller.h"
#include "features/feedback/guest_feedback.h"
#include "features/tables/running_tables.h"
#include "windows/shell/destinations.h"
#include "pages/shell/sync_entry.h"
#include <QtQml/qqmlregistration.h>

// One entry of a list, with the number shown beside it. Equality takes in the badge, so a new
// count makes the row differ although its key is the same.
struct DestinationRow {
    Destination destination;
    int badge = 0;
    const QString &key() const { return destination.id; }
    bool operator==(const DestinationRow &) const = default;
};

class DestinationRows : public RowList<DestinationRow> {
public:
    // Starts at Qt::UserRole to keep clear of Qt's own roles. A new role needs a case in data()
    // and a name in roleNames(), or QML can't read it.
    enum { Id = Qt::UserRole, Label, IconName, Page, Group, Badge };
    QVariant data(const QModelIndex &index, int role) const override;
    QHash<int, QByteArray> roleNames() const override;
    bool has(const QString &id) const;
    QString hasOrFirst(const QString &id) const;
};

class ShellController : public PageController {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool ready READ ready NOTIFY accountChanged FINAL)
    Q_PROPERTY(QString restaurantId READ restaurantId NOTIFY accountChanged FINAL)
    Q_PROPERTY(QString restaurantName READ restaurantName NOTIFY accountChanged FINAL)
    Q_PROPERTY(QString initials READ initials NOTIFY accountChanged FINAL)
    Q_PROPERTY(QString place READ place NOTIFY accountChanged FINAL)
    Q_PROPERTY(bool canBill READ canBill NOTIFY accountChanged FINAL)
    Q_PROPERTY(bool isKitchen READ isKitchen NOTIFY accountChanged FINAL)               // nothing but its display
    Q_PROPERTY(QVariant restaurants READ restaurants NOTIFY accountChanged FINAL)
    Q_PROPERTY(bool canAddRestaurant READ canAddRestaurant NOTIFY accountChanged FINAL)
    Q_PROPERTY(QAbstractItemModel *destinations READ destinations CONSTANT FINAL)
    Q_PROPERTY(QString current READ current NOTIFY currentChanged FINAL)
    Q_PROPERTY(bool hasCounter READ hasCounter NOTIFY placesChanged FINAL)
    Q_PROPERTY(bool hasMenu READ hasMenu NOTIFY placesChanged FINAL)
    Q_PROPERTY(QAbstractItemModel *settings READ settings CONSTANT FINAL)
    Q_PROPERTY(QString setting READ setting NOTIFY settingChanged FINAL)
    Q_PROPERTY(QVariant searchEntries READ searchEntries NOTIFY placesChanged FINAL)
    Q_PROPERTY(QString syncIcon READ syncIcon NOTIFY syncChanged FINAL)
    Q_PROPERTY(QString syncTone READ syncTone NOTIFY syncChanged FINAL)
    Q_PROPERTY(QString syncLabel READ syncLabel NOTIFY syncChanged FINAL)
    Q_PROPERTY(QString syncHint READ syncHint NOTIFY syncChanged FINAL)
public:
    using PageController::PageController;

    // Turns true with the first signed-in account and stays so, since m_restaurant is replaced but
    // not reset.
    bool ready() const { return m_restaurant.has_value(); }
    QString restaurantId() const { return m_restaurant ? m_restaurant->id : QString(); }
    QString restaurantName() const { return m_restaurant ? m_restaurant->name : QString(); }
    QString initials() const { return m_restaurant ? m_restaurant->initials() : QString(); }
    QString place() const;
    bool isKitchen() const { return m_restaurant && m_restaurant->isKds(); }
    bool canBill() const { return m_restaurant && m_restaurant->can("bill"); }
    QVariantList restaurants() const;      // of the account: id, name, initials, place
    bool canAddRestaurant() const;
    // Hands out a member, so the pointer stays the same for the controller's whole life and the
    // property can be CONSTANT; the rows change through the model's own signals.
    QAbstractItemModel *destinations() { return &m_places; }
    QString current() const { return m_current; }
    QAbstractItemModel *settings() { return &m_settings; }
    // Follows placesChanged, which a mere change of badges does not emit.
    bool hasCounter() const { return m_places.has("counter"); }
    bool hasMenu() const { return m_places.has("menu"); }
    QString setting() const { return m_setting; }
    QVariantList searchEntries() const;    // title, kind, destination, setting

    QString syncIcon() const { return m_sync.icon; }
    QString syncTone() const { return m_sync.tone; }
    QString syncLabel() const { return m_sync.label; }
    QString syncHint() const { return m_sync.hint; }

    Q_INVOKABLE void go(const QString &id);           // nothing for a place that this person can't see
    // Falls back to the first entry for an unknown id, unlike go(), which then does nothing.
    Q_INVOKABLE void openSetting(const QString &id);
    Q_INVOKABLE void syncNow();
    Q_INVOKABLE void switchRestaurant(const QString &id);
    Q_INVOKABLE void addRestaurant();
    Q_INVOKABLE void signOut();                       // asks first

signals:
    // Sent before the lists are filled: after a switch of restaurant both are still empty at this
    // moment.
    void accountChanged();
    // Sent when both lists have been rebuilt, so searchEntries finds the places and the settings
    // up to date.
    void placesChanged();
    void currentChanged();
    void settingChanged();
    void syncChanged();
    void returned();                                  // the current place was chosen again: back to its first page

protected:
    void start() override;

private:
    void showAccount();
    // Rebuilds both lists, then moves the current place and setting to entries that still exist.
    void showDestinations();
    // Renews only the places with their badges. It needs m_restaurant, m_tables and m_ratings to
    // be set.
    void showPlaces();
    void showSync();

    std::shared_ptr<SessionController> m_session;
    std::shared_ptr<SyncController> m_syncing;
    // These three belong to the active restaurant and are null until the first one is known;
    // showAccount replaces them together.
    std::shared_ptr<Live<Unsynced>> m_unsynced;
    std::shared_ptr<Live<TableStates>> m_tables;
    std::shared_ptr<Live<QList<GuestFeedback>>> m_ratings;
    std::optional<Restaurant> m_restaurant;
    DestinationRows m_places, m_settings;
    // Ids, not rows, so they outlast a rebuilt list. A switch of restaurant clears m_current but
    // keeps m_setting if the new one offers it.
    QString m_current, m_setting;
    // The entry last shown, which showSync compares with the new one.
    SyncEntry m_sync;
};
