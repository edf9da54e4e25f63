#pragma once
// What one person may do: a role to start from, and every permission by itself. With a memberId it is saved for them; without one it
// only answers, for somebody who is still to join.
#include "pages/forms/record_form.h"
#include <QtQml/qqmlregistration.h>

struct PermissionsDraft {
    Q_GADGET
    Q_PROPERTY(QString role MEMBER role FINAL)
    Q_PROPERTY(QStringList perms MEMBER perms FINAL)
public:
    QString role;
    QStringList perms;
    bool operator==(const PermissionsDraft &other) const;        // in any order
};
Q_DECLARE_METATYPE(PermissionsDraft)

class PermissionsForm : public FormOf<PermissionsDraft> {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QVariantMap member MEMBER m_member FINAL)         // id, name, role, perms; as the staff's list gives them
    Q_PROPERTY(QVariant roles READ roles CONSTANT FINAL)         // value, text; label alone
    Q_PROPERTY(QVariant groups READ groups NOTIFY changed FINAL)         // title, on, count; perms: key, label, detail, on
    Q_PROPERTY(bool isPreset READ isPreset NOTIFY changed FINAL)
    Q_PROPERTY(QString summary READ summary NOTIFY changed FINAL)
    Q_PROPERTY(QString note MEMBER m_note NOTIFY changed FINAL)  // what a switch took along
    Q_PROPERTY(int total READ total CONSTANT FINAL)
public:
    using FormOf::FormOf;
    QVariantList roles() const;
    QVariantList groups() const;
    bool isPreset() const;
    QString summary() const;
    int total() const;
    Q_INVOKABLE void pickRole(const QString &role);
    Q_INVOKABLE void reset();
    Q_INVOKABLE void toggle(const QString &key);
    Q_INVOKABLE void setGroup(const QString &title, bool on);
    Q_INVOKABLE void clearAll();
    Q_INVOKABLE void discard();                                  // what wasn't saved

protected:
    void start() override;
    Task<QVariant> store(PermissionsDraft draft) override;

private:
    void take(QStringList perms, const QString &note = {});

    QVariantMap m_member;
    QString m_note;
};
