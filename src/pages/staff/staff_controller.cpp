/*
 * Keeps a restaurant's staff, invites and people from its owner's other places in m_list, and
 * makes the page's rows from it by search and role. fetch() loads for an owner only; read() then
 * replaces the list or leaves the old one and sets m_error. Actions that wait are coroutines with
 * a QPointer, tested after a wait because the controller may be gone. Showing a new code ends in
 * load(), while cancelling and removing take the list that the repository answers with. Without a
 * list the rows are empty and the counts 0.
 */
#include "pages/staff/staff_controller.h"
#include "core/clock.h"
#include "core/initials.h"
#include "core/minutes.h"
#include "core/time_of_day.h"
#include "core/widgets/qml_type.h"
#include "features/data/restaurant_data_repository.h"
#include "features/delivery/rider_accounts.h"
#include "features/staff/staff_repository.h"
#include "features/staff/perms.h"
#include "pages/dialogs/dialogs.h"
#include "pages/shell/user_interface.h"
#include "pages/staff/staff_code_form.h"
#include "pages/staff/new_staff_form.h"
#include "pages/widgets/tint.h"

// The time of day in the device's zone, without the date. 14:05 goes to timeOfDay() as 14 * 60 + 5
// = 845 minutes.
QString staffClock(qint64 seconds)
{
    const QTime time = QDateTime::fromSecsSinceEpoch(seconds).time();
    return timeOfDay(time.hour() * 60 + time.minute());
}

// The map in which PermissionsForm takes its member. It reads role and perms to open its draft,
// and the id makes it save.
QVariantMap staffMemberValues(const StaffMember &member)
{
    QStringList elsewhere;
    for (const StaffPlace &place : member.also)
        elsewhere << place.name;
    return {{"id", member.id}, {"name", member.name}, {"role", member.role}, {"perms", member.effectivePerms()}, {"joinedAt", member.joinedAt},
            {"also", staffPlacesText(member.also)}, {"elsewhere", elsewhere}};
}

void StaffController::start()
{
    // Set first, since isOwner() says no while m_staff is null and fetch() would then load
    // nothing.
    m_staff = providers().get<StaffRepository>();
    followRestaurant();
    followMinutes();                         // codes expire while somebody looks
    update();
}

void StaffController::fetch()
{
    if (isOwner())
        load();
}

// In seconds, the unit of expiresAt, so that the two can be subtracted.
qint64 StaffController::now() const
{
    return providers().get<Clock>()->seconds();
}

bool StaffController::isOwner() const
{
    const Restaurant *now = m_staff ? restaurant() : nullptr;
    return now && now->isOwner();
}

void StaffController::load()
{
    launch(read(this));
}

Task<> StaffController::read(QPointer<StaffController> self)
{
    const auto staff = self->m_staff;
    QString error;
    try {
        StaffList list = co_await staff->list(self->m_restaurantId);
        if (!self)
            co_return;
        // Riders get their cash accounts from the fresh list, and only on a touch device. This has
        // to come before the move below, which empties the list it reads. It is launched and not
        // awaited, so the page doesn't wait for it.
        if (const Restaurant *here = self->restaurant(); here && self->providers().get<UserInterface>()->isTouch()) {
            const auto data = self->providers().get<RestaurantDataRepository>();
            ::launch("Making accounts for the riders' cash", data->change(here->id, ensureRiderAccounts, *here, ridersAmong(list.staff)));
        }
        self->m_list = std::move(list);
    } catch (const SessionOver &) {
        // The session has ended, so there is no message and no update on this page.
        co_return;
    } catch (...) {
        error = messageOf(std::current_exception());
    }
    // Reached after a failure too, and the controller may have gone during that wait.
    if (!self)
        co_return;
    // Empty after a success, which clears the message of an earlier failure.
    self->m_error = error;
    self->update();
}

void StaffController::setSearch(const QString &text)
{
    // Nothing is fetched; the rows are filtered from m_list when they are next read.
    m_search = text;
    update();
}

void StaffController::setFilter(const QString &role)
{
    m_filter = role;
    update();
}

bool StaffController::matches(const QString &name, const QString &role) const
{
    // Case and outer spaces don't matter: " AS " finds "Jasmin". An empty search or filter lets
    // everybody through.
    return (m_filter.isEmpty() || m_filter == role) && name.toLower().contains(m_search.trimmed().toLower());
}

QVariantList StaffController::filters() const
{
    // The empty value stands for all roles, as it does in m_filter.
    static const std::pair<const char *, const char *> all[] = {{"", "All"}, {"manager", "Managers"}, {"cashier", "Cashiers"},
                                                                {"captain", "Captains"}, {"kitchen", "KDS"}, {"delivery", "Riders"}};
    QVariantList list;
    for (const auto &[role, label] : all) {
        const auto isOf = [role = QString(role)](const QString &theirs) { return role.isEmpty() || role == theirs; };
        qint64 count = 0;
        if (m_list) {
            count += std::ranges::count_if(m_list->staff, [&](const StaffMember &member) { return isOf(member.role); });
            // Waiting codes count as people to come, but not those with a staffId, whose person
            // would be counted twice. Two cashiers and one such open code for a third make 3. The
            // search has no say in these counts.
            count += std::ranges::count_if(m_list->invites, [&](const StaffInvite &i) { return i.statusAt(now()) == InviteStatus::Pending && !i.staffId && isOf(i.role); });
        }
        list << QVariantMap{{"value", role}, {"text", label}, {"count", count}};
    }
    return list;
}

QVariantMap StaffController::rowOf(const StaffMember &member) const
{
    // A role that isn't known has no help text, and its detail is the rights alone.
    const auto role = staffRoleNamed(member.role);
    const QString count = permCount(member.effectivePerms().size()), rights = member.custom ? "Custom · " + count : count;
    QString detail = role ? staffRoleHelp(*role) : QString();
    // A help text "Takes orders." loses its full stop, so that it reads "Takes orders · 7
    // permissions".
    if (detail.endsWith('.'))
        detail.chop(1);                      // more follows
    // Kitchens and riders with the usual rights get a fixed phrase. A rider with custom
    // permissions shows the count, like the other roles.
    QString brief = member.role == u"kitchen" ? "Kitchen display only" : member.role == u"delivery" && !member.custom ? "Rider · deliveries given to them" : rights;
    if (!member.also.empty()) {
        QStringList names;
        for (const StaffPlace &place : member.also)
            names << place.name;
        brief += " · also at " + names.join(", ");
    }
    return {{"memberId", member.id}, {"name", member.name}, {"initials", initialsOf(member.name)}, {"role", member.role}, {"label", staffRoleLabel(member.role)},
            {"detail", role ? detail + " · " + rights : rights}, {"brief", brief}, {"custom", member.custom}, {"member", staffMemberValues(member)}};
}

QVariantList StaffController::team() const
{
    QVariantList rows;
    // The conditional makes a copy of the list, or an empty one without a list, and the loop keeps
    // it alive to its end.
    for (const StaffMember &member : m_list ? m_list->staff : std::vector<StaffMember>())
        if (matches(member.name, member.role))
            rows << rowOf(member);
    return rows;
}

QVariantList StaffController::sections() const
{
    // Read by int(role), so the hints have to stand in the order of StaffRole, and a new role
    // needs one at its place.
    static constexpr const char *hints[] = {"Menu, money, reports", "Billing and day close", "Orders and KOTs", "Kitchen screens", "Deliver orders"};
    QVariantList sections;
    for (const StaffRole role : allStaffRoles) {
        QVariantList members;
        for (const StaffMember &member : m_list ? m_list->staff : std::vector<StaffMember>())
            if (member.role == staffRoleName(role) && matches(member.name, member.role))
                members << rowOf(member);
        const QString label = staffRoleLabel(staffRoleName(role));
        // A label gets an s, "Manager" to "Managers", except for the kitchen's, which stays, and
        // the riders, who have a title of their own.
        const QString title = role == StaffRole::Delivery ? QStringLiteral("Riders") : role == StaffRole::Kitchen ? label : label + 's';
        if (!members.isEmpty())
            sections << QVariantMap{{"title", title}, {"hint", hints[int(role)]}, {"members", members}};
    }
    return sections;
}

// With waiting it gives the pending invites, without it all the others, both through search and
// filter.
QVariantList StaffController::invites(bool waiting) const
{
    QVariantList rows;
    for (const StaffInvite &invite : m_list ? m_list->invites : std::vector<StaffInvite>()) {
        const InviteStatus status = invite.statusAt(now());
        if ((status == InviteStatus::Pending) != waiting || !matches(invite.name, invite.role))
            continue;
        // This table and the next are read by int(status) and have to follow the order of
        // InviteStatus.
        static constexpr const char *states[] = {"Waiting", "Joined", "Expired, not used", "Cancelled"};
        static constexpr Tint::Kind tones[] = {Tint::Success, Tint::Success, Tint::Warning, Tint::Neutral};
        // Only a waiting invite is asked for its code. If none comes back, the detail below shows
        // the state alone instead of "Code ABC DEF · " before it.
        const QString code = waiting ? m_staff->codeOf(invite.id) : QString(), left = staffTimeLeft(invite.expiresAt - now());
        const QString state = waiting ? "Expires " + left + " · " + staffClock(invite.expiresAt) : QString(states[int(status)]);
        // A pending or expired invite can be replaced by a new code; one that was used or
        // cancelled can't.
        rows << QVariantMap{{"inviteId", invite.id}, {"name", invite.name}, {"initials", initialsOf(invite.name)}, {"label", staffRoleLabel(invite.role)},
                            {"detail", code.isEmpty() ? state : "Code " + StaffCode::display(code) + " · " + state}, {"code", code}, {"state", state},
                            {"left", "expires " + left}, {"tone", tones[int(status)]}, {"renewable", status == InviteStatus::Pending || status == InviteStatus::Expired}};
    }
    return rows;
}

// Null without a list or for an unknown id. The pointer leads into m_list and is void once that is
// replaced, so callers copy the invite before anything waits.
const StaffInvite *StaffController::inviteWith(const QString &id) const
{
    const auto found = m_list ? std::ranges::find(m_list->invites, id, &StaffInvite::id) : std::vector<StaffInvite>::const_iterator();
    return m_list && found != m_list->invites.end() ? &*found : nullptr;
}

void StaffController::add(bool kitchenDisplay)
{
    launch(invite(this, kitchenDisplay));
}

void StaffController::addAnybody()
{
    launch(choose(this));
}

Task<> StaffController::choose(QPointer<StaffController> self)
{
    // A copy, because m_list may be replaced while the picker is open and the index picked must
    // still fit.
    const std::vector<OtherStaff> others = self->m_list ? self->m_list->others : std::vector<OtherStaff>();
    const Restaurant *here = self->restaurant();
    const QString restaurant = here ? here->name : QString();
    QList<PickChoice> people{{.text = "New person", .trailing = "Make a join code for their phone"}};
    for (const OtherStaff &person : others)
        people << PickChoice{.text = person.name, .trailing = staffPlacesText(person.places)};
    // With nobody to pick from, the picker is skipped and choice 0, a new person, is taken.
    const auto picked = others.empty() ? std::optional(0) : co_await askToPick(self, "Add staff", people);
    if (!picked || !self)
        co_return;
    // invite() reloads by way of show() when a code was made, so nothing is left to do here.
    if (*picked == 0)
        co_return co_await invite(self, false);
    (void)co_await askForm<bool>(self, "NewStaffDialog", new NewStaffForm(self->m_restaurantId, restaurant, others[size_t(*picked - 1)]));
    // The dialog's answer isn't looked at; the list is reloaded even if it was just closed.
    if (self)
        self->load();
}

Task<> StaffController::invite(QPointer<StaffController> self, bool kitchenDisplay)
{
    const auto made = co_await askForm<NewStaffCode>(self, "NewStaffDialog", new NewStaffForm(self->m_restaurantId, kitchenDisplay));
    // No code, no reload: closing the dialog changed nothing.
    if (made && self)
        co_await show(self, *made);
}

Task<> StaffController::show(QPointer<StaffController> self, NewStaffCode code)
{
    const Restaurant *now = self->restaurant();
    (void)co_await askForm<bool>(self, "StaffCodeDialog", new StaffCodeForm(std::move(code), now ? now->name : QString()));
    if (self)
        self->load();                        // by now the code that this one replaces is cancelled
}

void StaffController::newCode(const QString &memberId, const QString &inviteId)
{
    const StaffInvite *old = inviteWith(inviteId);
    // Copied out of m_list, as the pointer may not last through renew().
    launch(renew(this, memberId, old ? std::optional(*old) : std::nullopt));
}

Task<> StaffController::renew(QPointer<StaffController> self, QString memberId, std::optional<StaffInvite> old)
{
    const auto staff = self->m_staff;
    const QString restaurantId = self->m_restaurantId;
    // A known invite is replaced by its successor; otherwise, as with an empty inviteId, the code
    // is made for the member.
    const auto made = co_await runBusy(self, "Making a code…", old ? staff->newCodeInPlaceOf(restaurantId, *old) : staff->newCodeFor(restaurantId, memberId));
    if (made && self)
        co_await show(self, *made);
}

void StaffController::showQr(const QString &inviteId)
{
    const StaffInvite *invite = inviteWith(inviteId);
    const Restaurant *now = restaurant();
    // The form gets copies of code and invite, so a reload under the open dialog does no harm. The
    // lambda takes arguments instead of captures, which wouldn't outlive this statement.
    if (invite && now)
        launch([](QPointer<StaffController> self, StaffCodeForm *form) -> Task<> { (void)co_await askForm<bool>(self, "StaffQrDialog", form); }(
            this, new StaffCodeForm({m_staff->codeOf(inviteId), *invite}, now->name)));
}

void StaffController::copyCode(const QString &inviteId)
{
    const StaffInvite *invite = inviteWith(inviteId);
    const Restaurant *now = restaurant();
    // An invite that is no longer in the list is passed over, without a toast.
    if (invite && now)
        copyStaffCode(this, {m_staff->codeOf(inviteId), *invite}, now->name);
}

void StaffController::cancel(const QString &inviteId)
{
    if (const StaffInvite *invite = inviteWith(inviteId))
        launch(revoke(this, *invite));
}

Task<> StaffController::revoke(QPointer<StaffController> self, StaffInvite invite)
{
    const auto staff = self->m_staff;
    auto list = co_await runBusy(self, "Cancelling code…", staff->cancel(self->m_restaurantId, invite.id));
    // After a failure there is no list, and the rows stay as they were.
    if (!list || !self)
        co_return;
    self->m_list = std::move(*list);
    self->update();
    showToast(self, "Code for " + invite.name + " cancelled");
}

void StaffController::remove(const QString &memberId)
{
    if (!m_list)
        return;
    const auto member = std::ranges::find(m_list->staff, memberId, &StaffMember::id);
    // The member is passed by value: the question may stay open while m_list changes.
    if (member != m_list->staff.end())
        launch(dismiss(this, *member));
}

Task<> StaffController::dismiss(QPointer<StaffController> self, StaffMember member)
{
    // Used for the question's text only, before the first wait; it isn't kept beyond that.
    const Restaurant *now = self->restaurant();
    QStringList elsewhere;
    for (const StaffPlace &place : member.also)
        elsewhere << place.name;
    // Somebody with no other place is signed out, somebody with one stays signed in there, so the
    // warning has two forms.
    const QString loss = elsewhere.isEmpty() ? QStringLiteral("They are signed out of Tillora on their phone and need a new code to come back.")
                                             : "They stop working at " + (now ? now->name : QString()) + " and stay signed in for " + elsewhere.join(", ")
                                                   + ". You can add them back from Add staff.";
    const Confirmation question{.title = "Remove " + member.name + "?", .message = loss, .confirmLabel = "Remove", .cancel = "Keep", .danger = true};
    // "Keep" ends it here, before anything has been sent.
    if (!co_await askToConfirm(self, question) || !self)
        co_return;
    const auto staff = self->m_staff;
    auto list = co_await runBusy(self, "Removing…", staff->remove(self->m_restaurantId, member.id));
    if (!list || !self)
        co_return;
    self->m_list = std::move(*list);
    self->update();
    // Sent after the new list is in place, so whoever hears it finds the member gone from team().
    emit self->removed(member.id);
    showToast(self, member.name + " removed", ToastKind::Success);
}

TILLORA_QML_TYPE("Tillora.Pages", StaffController)
#include "moc_staff_controller.cpp"
