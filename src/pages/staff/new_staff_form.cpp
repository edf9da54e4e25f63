/*
 * Takes a name, a role and perhaps permissions picked by hand, and gives a join code or links a
 * person who works elsewhere already. While m_perms is empty the role's preset applies;
 * customize() may fill it through the permissions dialog. create() checks the input and starts
 * link() or make(), which answer the dialog only when the repository's call worked. These
 * coroutines hold a QPointer, because the form may be gone when a wait ends.
 */
#include "pages/staff/new_staff_form.h"
#include "core/widgets/qml_type.h"
#include "features/staff/perms.h"
#include "features/staff/staff_repository.h"
#include "pages/dialogs/dialogs.h"
#include "pages/staff/permissions_form.h"
#include "pages/staff/staff_code_form.h"

void NewStaffForm::setName(const QString &name)
{
    m_name = name;
    m_error.clear();
    emit changed();
}

void NewStaffForm::setRole(const QString &role)
{
    if (m_role == role)
        return;                              // what was chosen for it stays
    m_role = role;
    // Permissions picked for the former role don't carry over; the new one starts from its preset.
    m_perms.reset();
    emit changed();
}

QVariantList NewStaffForm::roles() const
{
    QVariantList all;
    for (const StaffRole role : allStaffRoles)
        all << QVariantMap{{"value", staffRoleName(role)}, {"text", staffRoleLabel(staffRoleName(role))}};
    return all;
}

QString NewStaffForm::about() const
{
    return m_perms ? "Custom permissions · " + QString::number(m_perms->size()) + " on" : roleHelp();
}

QString NewStaffForm::roleHelp() const
{
    const auto role = staffRoleNamed(m_role);
    return role ? staffRoleHelp(*role) : QString();
}

QStringList NewStaffForm::perms() const
{
    return m_perms ? *m_perms : Perms::presetFor(m_role);
}

QStringList NewStaffForm::abilities() const
{
    QStringList all;
    for (const QString &key : Perms::normalize(perms()))
        all << Perms::byKey(key)->label;
    return all;
}

int NewStaffForm::mostAbilities() const
{
    return int(Perms::keys().size());
}

void NewStaffForm::customize()
{
    launch(choose(this));
}

Task<> NewStaffForm::choose(QPointer<NewStaffForm> self)
{
    const QVariantMap member{{"name", self->m_name.simplified()}, {"role", self->m_role}, {"perms", self->perms()}};
    const auto chosen = co_await askForm<PermissionsDraft>(self, "PermissionsDialog", new PermissionsQuestion(member));
    if (!chosen || !self)
        co_return;
    self->m_role = chosen->role;
    // A choice equal to the preset is kept as no choice, so isCustom() turns false and a later
    // change of role has nothing to drop.
    self->m_perms = Perms::same(chosen->perms, Perms::presetFor(chosen->role)) ? std::nullopt : std::optional(chosen->perms);
    emit self->changed();
}

void NewStaffForm::create()
{
    const QString name = m_name.simplified();
    if (!canCreate())
        return;
    // link() goes by the person's own record and not by m_name, so the length of the name matters
    // only for a code.
    if (m_person)
        return launch(link(this));
    // canCreate() lets one letter pass: " A " is simplified to "A", size 1, and stops here with a
    // message.
    if (name.size() < 2) {
        m_error = m_isKitchen ? "Name this screen" : "Enter their name";
        return emit changed();
    }
    launch(make(this, name));
}

Task<> NewStaffForm::link(QPointer<NewStaffForm> self)
{
    const auto staff = self->providers().get<StaffRepository>();
    const OtherStaff person = *self->m_person;
    const auto linked = co_await runBusy(self, "Adding " + person.name + "…", staff->link(self->m_restaurantId, person.id, self->m_perms, self->m_role));
    if (!linked || !self)
        co_return;
    showToast(self, person.name + " added to " + self->m_restaurant, ToastKind::Success);
    // The answer is empty, as there is no code to show; StaffController::choose() reloads its list
    // whatever comes back.
    emit self->answered({});
}

Task<> NewStaffForm::make(QPointer<NewStaffForm> self, QString name)
{
    const auto staff = self->providers().get<StaffRepository>();
    const auto made = co_await runBusy(self, "Making a code…", staff->invite(self->m_restaurantId, name, self->m_perms, self->m_role));
    if (made && self)
        emit self->answered(QVariant::fromValue(*made));
}

TILLORA_QML_TYPE("Tillora.Pages", NewStaffForm)
TILLORA_QML_TYPE("Tillora.Pages", PermissionsQuestion)
#include "moc_new_staff_form.cpp"
