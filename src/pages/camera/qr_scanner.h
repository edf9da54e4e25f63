#pragma once
#include "core/widgets/page_controller.h"
#include "platform/cameras.h"
#include <QDeadlineTimer>
#include <QPointer>
#include <QtQml/qqmlregistration.h>

// Looks through a webcam for QR codes, as long as it exists.
class QrScanner : public PageController {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QVariant picture READ picture NOTIFY changed FINAL)   // QImage
    Q_PROPERTY(bool starting READ starting NOTIFY changed FINAL)
    Q_PROPERTY(QString problem MEMBER m_problem NOTIFY changed FINAL)
    Q_PROPERTY(bool canSwitch READ canSwitch NOTIFY changed FINAL)
public:
    using PageController::PageController;
    QVariant picture() const { return m_picture; }
    bool starting() const { return m_picture.isNull() && m_problem.isEmpty(); }
    bool canSwitch() const { return m_count > 1; }
    Q_INVOKABLE void restart();
    Q_INVOKABLE void useOther();

signals:
    void changed();
    void found(const QString &text);   // once for as long as the same code is held before the camera

protected:
    void start() override { restart(); }

private:
    using Self = QPointer<QrScanner>;
    static Task<> watch(Self self, int run);
    static Task<> read(Self self, int run, QImage picture);
    void show(const QImage &picture, const QString &problem = {});
    void stop(const QString &problem);

    std::unique_ptr<Camera> m_camera;
    int m_count = 0, m_index = 0;
    int m_run = 0;                     // one more with each start: what an earlier one still does is dropped
    bool m_isReading = false;
    QImage m_picture;
    QString m_problem, m_lastText;
    QDeadlineTimer m_lastTextStays;
};
