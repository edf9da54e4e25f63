/*
 * Has the account read at once, then on each Minutes::passed and whenever the application becomes
 * active; both connections end with the page, which is their context object.
 */
#include "pages/delivery/fresh_settings.h"
#include "core/minutes.h"
#include "features/auth/sync_controller.h"
#include <QGuiApplication>

void keepSettingsFresh(const QObject *page, Providers &providers)
{
    const auto read = [sync = providers.get<SyncController>()] { sync->readAccountSoon(); };
    QObject::connect(providers.get<Minutes>().get(), &Minutes::passed, page, read);
    QObject::connect(qGuiApp, &QGuiApplication::applicationStateChanged, page, [read](Qt::ApplicationState state) {
        if (state == Qt::ApplicationActive)
            read();
    });
    read();
}
