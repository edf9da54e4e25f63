/*
 * Edits a draft of one role with its permissions and tells how far it is from the role's preset.
 * start() opens the draft from the member's map, and the switches, groups and resets pass their
 * new list to take(), which sets the note and updates the page. Perms decides what one switch
 * takes along; the form compares the lists before and after to put that into words.
 */
#include "pages/staff/permissions_form.h"
#include "core/widgets/qml_type.h"
#include "features/staff/perms.h"
#include "features/staff/staff_repository.h"

bool PermissionsDraft::operator==(const PermissionsDraft &other) const
{
    return role == other.role && Perms::same(perms, other.perms);
}

void PermissionsForm::start()
{
    const QString role = m_member.value("role").toString();
    // A missing or unknown role opens as cashier, but the permissions are still the member's and
    // not the cashier's preset.
    open({.role = staffRoleNamed(role) ? role : QStringLiteral("cashier"), .perms = Perms::normalize(m_member.value("perms").toStringList())});
}

QVariantList PermissionsForm::roles() const
{
    QVariantList all;
    for (const StaffRole role : allStaffRoles) {
        const QString name = staffRoleName(role);
        all << QVariantMap{{"value", name}, {"text", staffRoleLabel(name) + " — " + staffRoleHelp(role)}, {"label", staffRoleLabel(name)}};
    }
    return all;
}

QVariantList PermissionsForm::groups() const
{
    QVariantList all;
    for (const PermGroup &group : Perms::groups()) {
        QVariantList perms;
        int on = 0;
        for (const Perm &perm : group.perms) {
            const bool isOn = m_draft.perms.contains(perm.key);
            // A bool adds 0 or 1: with three of five permissions on, the group gets on 3 and count
            // 5.
            on += isOn;
            perms << QVariantMap{{"key", perm.key}, {"label", perm.label}, {"detail", perm.description}, {"on", isOn}};
        }
        all << QVariantMap{{"title", group.title}, {"on", on}, {"count", int(group.perms.size())}, {"perms", perms}};
    }
    return all;
}

int PermissionsForm::total() const
{
    return int(Perms::keys().size());
}

bool PermissionsForm::isPreset() const
{
    return Perms::same(m_draft.perms, Perms::presetFor(m_draft.role));
}

QString PermissionsForm::summary() const
{
    const QString role = staffRoleLabel(m_draft.role);
    if (isPreset())
        return role + " preset · " + permCount(m_draft.perms.size());
    const QStringList preset = Perms::presetFor(m_draft.role);
    // missingIn(all) makes a test for keys that aren't in all. It holds a reference, so it needs a
    // list that outlives the count, such as the local preset. With a preset of a, b, c and a draft
    // of a, b, d, e it finds 2 added (d, e) and 1 removed (c).
    const auto missingIn = [](const QStringList &all) { return [&all](const QString &key) { return !all.contains(key); }; };
    const auto added = std::ranges::count_if(m_draft.perms, missingIn(preset)), taken = std::ranges::count_if(preset, missingIn(m_draft.perms));
    QStringList parts;
    if (added > 0)
        parts << QString::number(added) + " added";
    if (taken > 0)
        parts << QString::number(taken) + " removed";
    return "Custom · " + parts.join(", ") + " from " + role;
}

void PermissionsForm::take(QStringList perms, const QString &note)
{
    m_draft.perms = std::move(perms);
    // Callers without a note pass an empty one, which wipes what the switch before had said.
    m_note = note;
    update();
}

void PermissionsForm::pickRole(const QString &role)
{
    // exchange() sets the new role and gives back the old one. The role has to be in place before
    // reset(), which reads the preset for it; picking the same role again keeps the changes made
    // by hand.
    if (std::exchange(m_draft.role, role) != role)
        reset();
}

void PermissionsForm::reset()
{
    take(Perms::presetFor(m_draft.role));
}

void PermissionsForm::toggle(const QString &key)
{
    const QStringList before = m_draft.perms;
    const bool on = !before.contains(key);
    const QStringList after = Perms::toggle(before, key, on);
    const Perm *perm = Perms::byKey(key);
    const Perm *parent = perm ? Perms::byKey(perm->parent) : nullptr;
    QString note;
    // A parent that was on before hasn't changed, so it isn't mentioned.
    if (on && parent && !before.contains(parent->key))
        note = perm->label + " needs " + parent->label + ", so that is on too.";
    QStringList gone;
    // Whatever was on, is off now and isn't the switch itself went along with it. If turning off a
    // also drops b and c, the note names b and c.
    for (const QString &old : before)
        if (old != key && !after.contains(old))
            gone << Perms::byKey(old)->label;
    if (!on && !gone.isEmpty())
        note = "Also turned off: " + gone.join(", ") + '.';
    take(after, note);
}

void PermissionsForm::setGroup(const QString &title, bool on)
{
    // Each switch works on the result of the one before. A title that no group has leaves the
    // permissions as they were.
    QStringList perms = m_draft.perms;
    for (const PermGroup &group : Perms::groups())
        for (const Perm &perm : group.perms)
            if (group.title == title)
                perms = Perms::toggle(perms, perm.key, on);
    take(perms);
}

void PermissionsForm::clearAll()
{
    take({});
}

void PermissionsForm::discard()
{
    // The draft holds the role as well, so that goes back together with the permissions.
    m_draft = m_opened;
    update();
}

Task<QVariant> PermissionsForm::store(PermissionsDraft draft)
{
    // Copied before the wait, because the form may be gone when the update is done. After it only
    // the toast needs the form; the draft is answered either way.
    const QString id = m_member.value("id").toString(), name = m_member.value("name").toString(), restaurantId = m_restaurantId;
    const QPointer<PermissionsForm> self(this);
    const auto staff = providers().get<StaffRepository>();
    if (!id.isEmpty()) {
        co_await staff->update(restaurantId, id, draft.perms, draft.role);
        if (self)
            showToast(self, "Permissions for " + name + " saved", ToastKind::Success);
    }
    co_return QVariant::fromValue(draft);
}

TILLORA_QML_TYPE("Tillora.Pages", PermissionsForm)
#include "moc_permissions_form.cpp"
