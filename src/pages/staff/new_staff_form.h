/*
 * Declares the dialog that adds somebody to a restaurant and the one that asks for their
 * permissions. The constructor decides the path: with an OtherStaff the form links that person,
 * without one it makes a code for a newcomer or a kitchen's screen. Whom and where it is about
 * stays fixed, while name, role, error and permissions change and are announced by changed().
 */
#pragma once
// Somebody new, or a kitchen's screen: a name and a role give a code to join with.
#include "features/staff/staff_list.h"
#include "pages/dialogs/dialog_form.h"
#include <QtQml/qqmlregistration.h>

class NewStaffForm : public DialogForm {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by those who ask.")
    Q_PROPERTY(bool isKitchen MEMBER m_isKitchen CONSTANT FINAL)
    Q_PROPERTY(QString places READ places CONSTANT FINAL)        // of somebody who works for the same owner elsewhere; else empty
    Q_PROPERTY(QString restaurant MEMBER m_restaurant CONSTANT FINAL)
    Q_PROPERTY(QString name MEMBER m_name WRITE setName NOTIFY changed FINAL)
    Q_PROPERTY(QString role MEMBER m_role WRITE setRole NOTIFY changed FINAL)
    Q_PROPERTY(QVariantList roles READ roles CONSTANT FINAL)     // value, text
    Q_PROPERTY(QString about READ about NOTIFY changed FINAL)    // what the role is, or how many permissions are chosen
    Q_PROPERTY(QString roleHelp READ roleHelp NOTIFY changed FINAL)
    Q_PROPERTY(bool custom READ isCustom NOTIFY changed FINAL)
    Q_PROPERTY(QVariant abilities READ abilities NOTIFY changed FINAL)           // what they may do, in words
    Q_PROPERTY(int mostAbilities READ mostAbilities CONSTANT FINAL)
    Q_PROPERTY(QString error MEMBER m_error NOTIFY changed FINAL)
    Q_PROPERTY(bool canCreate READ canCreate NOTIFY changed FINAL)
public:
    // For a kitchen both name and role are filled in, so canCreate() is true from the start.
    // Otherwise both begin empty.
    NewStaffForm(QString restaurantId, bool isKitchen)
        : m_restaurantId(std::move(restaurantId)), m_isKitchen(isKitchen), m_name(isKitchen ? "Kitchen display" : ""), m_role(isKitchen ? "kitchen" : "") {}
    // m_name and m_role read m_person, as the parameter has been moved from by then. Members are
    // initialised in the order of their declaration, so m_person has to stay declared before these
    // two.
    NewStaffForm(QString restaurantId, QString restaurant, OtherStaff person)
        : m_restaurantId(std::move(restaurantId)), m_isKitchen(false), m_restaurant(std::move(restaurant)), m_person(std::move(person)), m_name(m_person->name),
          m_role(m_person->suggestedRole()) {}
    QString places() const { return m_person ? staffPlacesText(m_person->places) : QString(); }
    void setName(const QString &name);
    void setRole(const QString &role);
    QVariantList roles() const;
    QString about() const;
    QString roleHelp() const;
    QStringList abilities() const;
    int mostAbilities() const;
    // A list that is there but empty counts as custom too: no permissions at all is a choice,
    // unlike no list.
    bool isCustom() const { return m_perms.has_value(); }
    // A name of spaces alone doesn't count. create() asks this again before it does anything.
    bool canCreate() const { return !m_name.trimmed().isEmpty() && !m_role.isEmpty(); }
    Q_INVOKABLE void customize();
    Q_INVOKABLE void create();

signals:
    void changed();

private:
    // What would be granted now: the list picked by hand, or else the role's preset.
    QStringList perms() const;
    // The three coroutines are static and get a QPointer, so that none of them leans on a form
    // that went away during a wait.
    static Task<> choose(QPointer<NewStaffForm> self);
    static Task<> link(QPointer<NewStaffForm> self);
    static Task<> make(QPointer<NewStaffForm> self, QString name);

    const QString m_restaurantId;
    const bool m_isKitchen;
    const QString m_restaurant;
    const std::optional<OtherStaff> m_person;
    QString m_name, m_role, m_error;
    // Empty while the role's preset applies.
    std::optional<QStringList> m_perms;
};

// The permissions page in a dialog. Its answer is a PermissionsDraft.
class PermissionsQuestion : public DialogForm {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by those who ask.")
    Q_PROPERTY(QVariant member READ member CONSTANT FINAL)
public:
    QVariant member() const { return m_member; }
    explicit PermissionsQuestion(QVariantMap member) : m_member(std::move(member)) {}
    // The draft goes out as it came; NewStaffForm::choose() reads it as a PermissionsDraft and
    // keeps role and permissions from it.
    Q_INVOKABLE void choose(const QVariant &draft) { emit answered(draft); }

private:
    const QVariantMap m_member;
};
