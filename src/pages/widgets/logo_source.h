#pragma once
// The picture of a restaurant's logo, from this device where it has it.
#include "core/widgets/page_controller.h"
#include <QPointer>
#include <QtQml/qqmlregistration.h>

class LogoSource : public PageController {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString restaurantId MEMBER m_restaurantId FINAL)
    Q_PROPERTY(QString logoKey MEMBER m_key WRITE setKey FINAL)     // as the settings name it; empty: none
    Q_PROPERTY(QString url MEMBER m_url NOTIFY changed FINAL)       // empty until there is something to show
public:
    using PageController::PageController;
    void setKey(const QString &key);

signals:
    void changed();

protected:
    void start() override;

private:
    static Task<> load(QPointer<LogoSource> self, QString key);
    void show(const QString &url);

    QString m_restaurantId, m_key, m_url;
    bool m_started = false;
};
