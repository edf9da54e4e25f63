#pragma once
// Asks where something is: by an address or a name that the server finds, a pasted link or coordinates.
//
//     const auto picked = co_await askPlace(page, restaurantId, "Pin for Asha", customer.location);
#include "features/delivery/place_search.h"
#include "pages/dialogs/dialog_form.h"
#include <QTimer>
#include <QtQml/qqmlregistration.h>

Task<std::optional<PickedPlace>> askPlace(const QObject *page, QString restaurantId, QString title, std::optional<LatLng> now);

class PlaceForm : public DialogForm {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by askPlace().")
    Q_PROPERTY(QString title MEMBER m_title CONSTANT FINAL)
    Q_PROPERTY(QString search READ search WRITE setSearch NOTIFY changed FINAL)
    Q_PROPERTY(bool searching MEMBER m_isSearching NOTIFY changed FINAL)
    Q_PROPERTY(QVariant hits READ hits NOTIFY changed FINAL)                 // {id, title, detail}
    Q_PROPERTY(QString message MEMBER m_message NOTIFY changed FINAL)        // in the place of hits
    Q_PROPERTY(QString pasted READ pasted WRITE setPasted NOTIFY changed FINAL)
    Q_PROPERTY(QString problem MEMBER m_problem NOTIFY changed FINAL)        // with what was pasted
    Q_PROPERTY(bool hasPin READ hasPin NOTIFY changed FINAL)
    Q_PROPERTY(QString pin READ pin NOTIFY changed FINAL)                    // "12.971600, 77.594600"
    Q_PROPERTY(QString address READ address NOTIFY changed FINAL)
public:
    PlaceForm(QString restaurantId, QString title, std::optional<LatLng> now);
    QString search() const { return m_search; }
    void setSearch(const QString &text);
    QVariantList hits() const;
    QString pasted() const { return m_pasted; }
    void setPasted(const QString &text);
    bool hasPin() const { return m_picked.has_value(); }
    QString pin() const;
    QString address() const { return m_picked ? m_picked->address : QString(); }
    Q_INVOKABLE void searchNow();
    Q_INVOKABLE void pick(const QString &hitId);
    Q_INVOKABLE void paste();
    Q_INVOKABLE void openMap();
    Q_INVOKABLE void confirm();

signals:
    void changed();

private:
    static Task<> find(QPointer<PlaceForm> self, QString text);
    static Task<> look(QPointer<PlaceForm> self, PlaceHit hit);
    int begin();                             // a request; what earlier ones bring no longer counts
    void end(const QString &message);

    const QString m_restaurantId, m_title;
    std::optional<PickedPlace> m_picked;
    QString m_search, m_pasted, m_message, m_problem, m_session;
    QList<PlaceHit> m_hits;
    bool m_isSearching = false;
    int m_request = 0;
    QTimer m_pause;                          // while somebody types
};
