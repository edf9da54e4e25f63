/*
 * Lists the sessions of the account and ends one of them on request. Reading replaces the rows as
 * a whole or leaves them and sets an error. Signing out asks first, takes the row away once the
 * server has agreed, and then reads the list again.
 */
#include "pages/security/devices_controller.h"
#include "core/widgets/qml_type.h"
#include "pages/dialogs/dialogs.h"

static DeviceEntry entryOf(const SignedInDevice &device)
{
    // The device's own name comes first, then its platform, then a plain word, so that the title
    // is not empty.
    const QString name = !device.device.isEmpty() ? device.device : !device.platform.isEmpty() ? device.platform : QStringLiteral("Device");
    return {.id = device.id, .icon = device.platform == u"windows" ? "devices" : device.platform == u"web" ? "network" : "phone", .title = name,
            .times = "Signed in " + auditWhen(device.since * 1000) + " · Last used " + auditWhen(device.used * 1000), .isThis = device.current};
}

Task<> DevicesController::read(QPointer<DevicesController> self)
{
    const auto security = self->providers().get<SecurityRepository>();
    try {
        // Gathered apart from the rows on show, so a failure halfway leaves the old list in place.
        std::vector<DeviceEntry> entries;
        for (const SignedInDevice &device : co_await security->sessions())
            entries.push_back(entryOf(device));
        if (!self)
            co_return;
        self->m_rows.show(std::move(entries));
        self->m_isKnown = true;
        self->m_error.clear();
    } catch (const SessionOver &) {
        // Leaves without a word to the view: neither an error nor changed is raised when the
        // session has ended.
        co_return;
    } catch (...) {
        if (self)
            self->m_error = messageOf(std::current_exception());
    }
    if (self)
        emit self->changed();
}

Task<> DevicesController::end(QPointer<DevicesController> self, QString deviceId)
{
    const auto security = self->providers().get<SecurityRepository>();
    const Confirmation question{.title = "Sign this device out?",
                                .message = "It stops syncing within the hour and must sign in again. Changes it has not synced yet stay on it.",
                                .confirmLabel = "Sign out", .danger = true};
    // The order counts: the question, then the request, with a look after each wait at whether the
    // page still exists. A refusal or a failed request ends it here, before a row is removed.
    if (!co_await askToConfirm(self, question) || !self || !co_await runBusy(self, "Signing out…", security->signOutDevice(deviceId)) || !self)
        co_return;
    std::vector<DeviceEntry> left = self->m_rows.rows();       // also when the list can't be read again now
    std::erase_if(left, [&deviceId](const DeviceEntry &device) { return device.id == deviceId; });
    self->m_rows.show(std::move(left));
    // A failure in here is kept as the page's error and not thrown on, so the toast still confirms
    // the sign-out that did succeed.
    co_await read(self);
    if (self)
        showToast(self, "Device signed out", ToastKind::Success);
}

TILLORA_QML_TYPE("Tillora.Pages", DevicesController)
#include "moc_devices_controller.cpp"
