/*
 * Declares the page on which an owner sets up and publishes a shared menu. The setters change a
 * draft, m_menu, and the properties read from that draft, from the last preview or from the
 * outlets repository. A single changed signal serves all the properties, so each change makes QML
 * read them again.
 */
#pragma once
// One menu for several outlets: whose it is, who gets it and what stays theirs. Nothing goes out before somebody publishes it.
#include "features/outlets/outlet.h"
#include "pages/forms/restaurant_page.h"
#include <QVariant>
#include <QtQml/qqmlregistration.h>

class SharedMenuController : public RestaurantPage {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool ready MEMBER m_isReady NOTIFY changed FINAL)
    Q_PROPERTY(QString error MEMBER m_error NOTIFY changed FINAL)            // why it isn't
    Q_PROPERTY(bool busy MEMBER m_busy NOTIFY changed FINAL)
    Q_PROPERTY(QVariant outlets READ outlets NOTIFY changed FINAL)           // {value, text}
    Q_PROPERTY(QString master READ master WRITE setMaster NOTIFY changed FINAL)
    Q_PROPERTY(QVariant followers READ followers NOTIFY changed FINAL)
    Q_PROPERTY(bool keepsPrices READ keepsPrices WRITE setKeepsPrices NOTIFY changed FINAL)
    Q_PROPERTY(bool copiesItems READ copiesItems WRITE setCopiesItems NOTIFY changed FINAL)
    Q_PROPERTY(QVariant preview READ preview NOTIFY changed FINAL)           // {text, value, detail}; empty: nobody has asked for one
    Q_PROPERTY(QString published READ published NOTIFY changed FINAL)        // when, and by whom
    Q_PROPERTY(bool unsaved READ isUnsaved NOTIFY changed FINAL)
    Q_PROPERTY(bool canPublish READ canPublish NOTIFY changed FINAL)
    Q_PROPERTY(bool canStop READ canStop NOTIFY changed FINAL)
public:
    using RestaurantPage::RestaurantPage;
    QVariantList outlets() const;
    QString master() const { return m_menu.master; }
    void setMaster(const QString &outletId);
    QStringList followers() const { return m_menu.followers; }
    // Ticking and unticking both go through here; an outlet stands in the list at most once.
    Q_INVOKABLE void setFollows(const QString &outletId, bool follows);
    bool keepsPrices() const { return m_menu.keepsPrices; }
    void setKeepsPrices(bool keeps);
    bool copiesItems() const { return m_menu.copiesItems; }
    void setCopiesItems(bool copies);
    QVariantList preview() const;
    QString published() const;
    bool isUnsaved() const;
    // A preview needs the same as publishing: no work under way and at least one follower.
    bool canPublish() const { return !m_busy && !m_menu.followers.isEmpty(); }
    bool canStop() const;
    Q_INVOKABLE void refresh();
    Q_INVOKABLE void showPreview();
    Q_INVOKABLE void publish();
    Q_INVOKABLE void stop();

signals:
    // Comes after the empty settings have been stored, not when the question is answered.
    void stopped();

protected:
    void start() override;
    void fetch() override { refresh(); }

private:
    // The coroutines are static and take a QPointer, so that they can tell after each wait whether
    // the page still exists. A member function would go on with a this that may be gone.
    static Task<> load(QPointer<SharedMenuController> self);
    static Task<> run(QPointer<SharedMenuController> self, bool dryRun);
    static Task<> askAndPublish(QPointer<SharedMenuController> self);
    static Task<> askAndStop(QPointer<SharedMenuController> self);
    void begin();
    void change(SharedMenu menu);
    // Null while nothing is loaded or when no owned outlet has this id.
    const Outlet *outletWith(const QString &id) const;

    bool m_isReady = false, m_busy = false;
    QString m_error;
    SharedMenu m_menu, m_stored;             // as it is chosen here; as it was found or stored last
    // Emptied by each accepted change of the settings and after publishing.
    QList<MenuChanges> m_preview;
};
