#pragma once
// Which printers of this device are in trouble, so that a warning shows before a slip fails. Looks at them every minute, when
// the person comes back to the program, and follows each job and what others find. Works for as long as somebody holds it.
#include "core/async/shared_work.h"
#include "features/printing/print_service.h"
#include <QMap>
#include <QSet>

class PrinterHealth : public QObject, public std::enable_shared_from_this<PrinterHealth> {
    Q_OBJECT
public:
    static std::shared_ptr<PrinterHealth> watch(Providers &providers, const QString &restaurantId);

    const QMap<QString, QString> &problems() const { return m_problems; }   // by printer id
    bool isOk() const { return m_problems.isEmpty(); }
    Task<> check();                          // joins the one under way

signals:
    void changed();

private:
    PrinterHealth(std::shared_ptr<PrintService> service, QString restaurantId);
    static Task<> look(std::shared_ptr<PrinterHealth> self);
    void take(const QString &restaurantId, const PrinterCheck &found);
    void follow(const QString &printerId, const std::optional<QString> &problem);
    void show(QMap<QString, QString> problems);

    std::shared_ptr<PrintService> m_service;
    const QString m_restaurantId;
    QSet<QString> m_known;                   // printers, since the first look
    QMap<QString, QString> m_problems;
    SharedWork<> m_look;
};
