/*
 * Describes one join code to the pages that show it. The code and the restaurant are const and the
 * properties CONSTANT, so another code needs another form. The short texts are worked out here
 * from m_code, the longer ones in the source file.
 */
#pragma once
// A new join code: to be read aloud, typed, scanned or copied.
#include "features/auth/staff_code.h"
#include "features/staff/staff_list.h"
#include "pages/dialogs/dialog_form.h"
#include <QtQml/qqmlregistration.h>

// Lets a code travel in a QVariant, as NewStaffForm::make() sends it for an answer.
Q_DECLARE_METATYPE(NewStaffCode)

void copyStaffCode(const QObject *page, const NewStaffCode &code, const QString &restaurant);

class StaffCodeForm : public DialogForm {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by those who ask.")
    Q_PROPERTY(QString name READ name CONSTANT FINAL)
    Q_PROPERTY(QString firstName READ firstName CONSTANT FINAL)
    Q_PROPERTY(QString code READ code CONSTANT FINAL)
    Q_PROPERTY(QString shown READ shown CONSTANT FINAL)          // "ABC DEF"
    Q_PROPERTY(QString role READ role CONSTANT FINAL)
    Q_PROPERTY(QString rights READ rights CONSTANT FINAL)        // "7 permissions"; empty for a kitchen display
    Q_PROPERTY(QString until READ until CONSTANT FINAL)
    Q_PROPERTY(bool isKitchen READ isKitchen CONSTANT FINAL)
    Q_PROPERTY(QString link READ link CONSTANT FINAL)
    Q_PROPERTY(QString webApp READ webApp CONSTANT FINAL)        // its address, as people type it
public:
    StaffCodeForm(NewStaffCode code, QString restaurant) : m_code(std::move(code)), m_restaurant(std::move(restaurant)) {}
    QString name() const { return m_code.invite.name; }
    // Up to the first space: "Kitchen display" gives "Kitchen", and a name without a space is
    // given whole.
    QString firstName() const { return name().section(' ', 0, 0); }
    QString code() const { return m_code.code; }
    QString shown() const { return StaffCode::display(m_code.code); }
    QString role() const;
    QString rights() const;
    QString until() const;
    // Decides on the wording of the invitation and whether rights() says anything.
    bool isKitchen() const { return m_code.invite.role == u"kitchen"; }
    QString link() const;
    QString webApp() const;
    // The code without the link, in the same words as from the staff list.
    Q_INVOKABLE void copy() { copyStaffCode(this, m_code, m_restaurant); }
    Q_INVOKABLE void copyInvitation();                           // with the link
    Q_INVOKABLE void showQr();

private:
    const NewStaffCode m_code;
    const QString m_restaurant;
};
