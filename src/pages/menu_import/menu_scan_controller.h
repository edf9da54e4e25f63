#pragma once
// Sends photos of a menu, or follows a scan that was sent before, until its dishes are there.
#include "pages/menu_import/menu_import_controller.h"
#include <QtQml/qqmlregistration.h>
#include <QTimer>

class ScanNews;

class MenuScanController : public RestaurantPage {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QVariant photos MEMBER m_given FINAL)                       // MenuPhotos; none: it only follows
    Q_PROPERTY(QString scanId MEMBER m_scanId FINAL)
    Q_PROPERTY(Stage stage READ stage NOTIFY changed FINAL)
    Q_PROPERTY(QString title READ title NOTIFY changed FINAL)
    Q_PROPERTY(QString detail READ detail NOTIFY changed FINAL)
    Q_PROPERTY(double sent READ sent NOTIFY changed FINAL)                 // of the photos, 0 to 1
    Q_PROPERTY(QString sentText READ sentText NOTIFY changed FINAL)        // "2 / 5"
    Q_PROPERTY(QVariant photoNotes READ photoNotes NOTIFY changed FINAL)
    Q_PROPERTY(bool retakeHelps READ retakeHelps NOTIFY changed FINAL)
    Q_PROPERTY(QString reason READ reason NOTIFY changed FINAL)            // the code of a failure
public:
    enum Stage { Sending, Reading, Ready, NotSent, Failed, Closed };
    Q_ENUM(Stage)
    using RestaurantPage::RestaurantPage;
    ~MenuScanController() override;                                        // however the page goes: who waits for the menu hears of it
    Stage stage() const;
    QString title() const;
    QString detail() const;
    double sent() const { return m_photos.isEmpty() ? 0 : double(m_sent) / double(m_photos.size()); }
    QString sentText() const { return QString::number(m_sent) + " / " + QString::number(m_photos.size()); }
    QStringList photoNotes() const;
    bool retakeHelps() const { return m_scan && m_scan->retakeHelps(); }
    QString reason() const { return m_scan ? m_scan->error.value_or(QString()) : QString(); }
    Q_INVOKABLE void tryAgain();
    Q_INVOKABLE void leave();
    Q_INVOKABLE void reviewed(bool imported);

signals:
    void menuFound(const QVariant &menu);
    void left(const QString &result);            // "imported", "sent", "retake", or nothing was sent

protected:
    void start() override;

private:
    static Task<> send(QPointer<MenuScanController> self);
    static Task<> poll(QPointer<MenuScanController> self);
    void follow(const QString &scanId);
    void tick();
    MenuScans scans() const;

    QVariant m_given;
    QList<QByteArray> m_photos;
    QString m_scanId, m_sendError, m_refusal;
    std::optional<MenuScan> m_scan;
    std::shared_ptr<ScanNews> m_news;
    QTimer m_timer;
    int m_sent = 0, m_ticks = 0;
    bool m_polling = false;
};
