#pragma once
#include "core/widgets/page_controller.h"
#include <QPointer>
#include <QtQml/qqmlregistration.h>

// Joining a restaurant's staff with the owner's code: typed, pasted, held before the camera, in a picture or in a link.
class StaffJoinController : public PageController {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString code MEMBER m_code NOTIFY changed FINAL)
    Q_PROPERTY(bool busy MEMBER m_busy NOTIFY changed FINAL)
    Q_PROPERTY(int refusals MEMBER m_refusals NOTIFY changed FINAL)
    Q_PROPERTY(bool otherQr MEMBER m_otherQr NOTIFY changed FINAL)   // the last one seen was no join code
public:
    using PageController::PageController;
    Q_INVOKABLE void edit(const QString &text);
    Q_INVOKABLE void paste();
    Q_INVOKABLE void submit();
    Q_INVOKABLE bool take(const QString &scanned);                   // false: no join code
    Q_INVOKABLE void openPicture();
    Q_INVOKABLE void contactSupport();

signals:
    void changed();
    void codeWanted();   // the boxes take the focus
    void taken();        // from the camera or a picture: a code that is tried now

protected:
    void start() override;

private:
    using Self = QPointer<StaffJoinController>;
    void enter(const QString &code);
    static Task<> join(Self self);
    static Task<> readPicture(Self self);

    QString m_code;
    bool m_busy = false, m_otherQr = false;
    int m_refusals = 0;
};
