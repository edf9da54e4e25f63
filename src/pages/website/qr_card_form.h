#pragma once
// A code that leads guests to the restaurant's website: as a card, which goes out as a picture to be printed. A table's code may first
// have to be made.
#include "features/tables/floor.h"
#include "pages/dialogs/dialog_form.h"
#include <QTimer>
#include <QtQml/qqmlregistration.h>

enum class QrCardOf { Menu, Rating };
void showQrCard(const QObject *page, const QString &restaurantId, QrCardOf what);
void showTableQr(const QObject *page, const QString &restaurantId, const QString &tableId);

class QrCardForm : public DialogForm {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by those who ask.")
    Q_PROPERTY(QString restaurantId READ restaurantId CONSTANT FINAL)
    Q_PROPERTY(QString message READ message NOTIFY changed FINAL)            // in place of the card; empty: it is there
    Q_PROPERTY(QString detail MEMBER m_detail NOTIFY changed FINAL)
    Q_PROPERTY(bool busy MEMBER m_busy NOTIFY changed FINAL)
    Q_PROPERTY(QString action MEMBER m_action NOTIFY changed FINAL)          // what can be done about it
    Q_PROPERTY(QString table READ table NOTIFY changed FINAL)                // empty: the code is for everybody
    Q_PROPERTY(QString caption READ caption CONSTANT FINAL)
    Q_PROPERTY(QString restaurant READ restaurant CONSTANT FINAL)
    Q_PROPERTY(QString address READ address NOTIFY changed FINAL)
public:
    QrCardForm(QString restaurantId, QrCardOf what) : m_restaurantId(std::move(restaurantId)), m_what(what) {}
    QrCardForm(QString restaurantId, QString tableId) : m_restaurantId(std::move(restaurantId)), m_tableId(std::move(tableId)) {}
    QString restaurantId() const { return m_restaurantId; }
    QString message() const { return m_message; }
    QString table() const { return m_table ? m_table->name : QString(); }
    QString caption() const;
    QString restaurant() const;
    QString address() const;
    Q_INVOKABLE void act();                                                  // the `action`
    Q_INVOKABLE void newCode();                                              // asks first: the printed one is dead then
    Q_INVOKABLE void copyLink();
    Q_INVOKABLE void share();                                                // the picture

signals:
    void changed();
    void setUpWanted();                                                      // the page with the website's settings

protected:
    void start() override;

private:
    void look();
    void say(const QString &message, const QString &detail, bool busy = false, const QString &action = {});
    void requestKey();
    static Task<> readSite(QPointer<QrCardForm> self);
    static Task<> request(QPointer<QrCardForm> self, DiningTable table);
    static Task<> replace(QPointer<QrCardForm> self);

    const QString m_restaurantId, m_tableId;
    const QrCardOf m_what = QrCardOf::Menu;
    std::shared_ptr<Live<Floor>> m_floor;
    std::shared_ptr<Live<QString>> m_site;
    std::optional<DiningTable> m_table;
    std::optional<QString> m_deadKey;                                        // that a new one replaces
    QTimer m_wait;                                                           // for the server's new key
    enum { Reading, Known, Failed } m_siteState = Reading;
    QString m_siteFailure;
    bool m_isRequested = false, m_hasFailed = false, m_busy = false;
    QString m_message, m_detail, m_action;
};
