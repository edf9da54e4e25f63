#pragma once
// Who works here, who is about to join, and what the owner can do about it.
#include "features/staff/staff_list.h"
#include "pages/forms/restaurant_page.h"
#include <QtQml/qqmlregistration.h>

class StaffRepository;

class StaffController : public RestaurantPage {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool isOwner READ isOwner NOTIFY changed FINAL)
    Q_PROPERTY(bool known READ isKnown NOTIFY changed FINAL)             // the list is there
    Q_PROPERTY(QString error MEMBER m_error NOTIFY changed FINAL)
    Q_PROPERTY(QString search MEMBER m_search WRITE setSearch NOTIFY changed FINAL)
    Q_PROPERTY(QString filter MEMBER m_filter WRITE setFilter NOTIFY changed FINAL)      // a role; empty: all
    Q_PROPERTY(QVariant filters READ filters NOTIFY changed FINAL)       // value, text
    Q_PROPERTY(QVariant team READ team NOTIFY changed FINAL)             // memberId, name, initials, role, label, detail, custom, member
    Q_PROPERTY(QVariant sections READ sections NOTIFY changed FINAL)     // the team by role: title, hint, members
    Q_PROPERTY(QVariant waiting READ waiting NOTIFY changed FINAL)       // inviteId, name, initials, label, detail, code, state, tone, renewable
    Q_PROPERTY(QVariant earlier READ earlier NOTIFY changed FINAL)
public:
    using RestaurantPage::RestaurantPage;
    bool isOwner() const;
    bool isKnown() const { return m_list.has_value(); }
    void setSearch(const QString &text);
    void setFilter(const QString &role);
    QVariantList filters() const;
    QVariantList team() const;
    QVariantList sections() const;
    QVariantList waiting() const { return invites(true); }
    QVariantList earlier() const { return invites(false); }

    Q_INVOKABLE void load();
    Q_INVOKABLE void add(bool kitchenDisplay);
    Q_INVOKABLE void addAnybody();                               // also who works for the owner elsewhere
    Q_INVOKABLE void newCode(const QString &memberId, const QString &inviteId);  // for one of them
    Q_INVOKABLE void showQr(const QString &inviteId);
    Q_INVOKABLE void copyCode(const QString &inviteId);
    Q_INVOKABLE void cancel(const QString &inviteId);
    Q_INVOKABLE void remove(const QString &memberId);

signals:
    void removed(const QString &memberId);

protected:
    void start() override;
    void fetch() override;

private:
    static Task<> read(QPointer<StaffController> self);
    static Task<> choose(QPointer<StaffController> self);
    static Task<> invite(QPointer<StaffController> self, bool kitchenDisplay);
    static Task<> renew(QPointer<StaffController> self, QString memberId, std::optional<StaffInvite> old);
    static Task<> show(QPointer<StaffController> self, NewStaffCode code);
    static Task<> revoke(QPointer<StaffController> self, StaffInvite invite);
    static Task<> dismiss(QPointer<StaffController> self, StaffMember member);
    QVariantList invites(bool waiting) const;
    QVariantMap rowOf(const StaffMember &member) const;
    const StaffInvite *inviteWith(const QString &id) const;
    bool matches(const QString &name, const QString &role) const;
    qint64 now() const;

    std::shared_ptr<StaffRepository> m_staff;
    std::optional<StaffList> m_list;
    QString m_error, m_search, m_filter;
};

QVariantMap staffMemberValues(const StaffMember &member);   // what the page of one person is opened with
QString staffClock(qint64 seconds);                         // "9:41 PM"
