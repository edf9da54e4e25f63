#pragma once
// What the program says about a newer one: that it is ready, or that this one may not be used any more.
#include "core/widgets/page_controller.h"
#include <QtQml/qqmlregistration.h>

class UpdateController;
class WindowsUpdateController;

class ProgramUpdate : public PageController {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool required READ isRequired NOTIFY changed FINAL)
    Q_PROPERTY(bool offered READ isOffered NOTIFY changed FINAL)             // it can wait
    Q_PROPERTY(QString title READ title NOTIFY changed FINAL)
    Q_PROPERTY(QString detail READ detail NOTIFY changed FINAL)
    Q_PROPERTY(QString whyRequired READ whyRequired NOTIFY changed FINAL)
    Q_PROPERTY(QString problem READ problem NOTIFY changed FINAL)
    Q_PROPERTY(bool busy READ isBusy NOTIFY changed FINAL)
    Q_PROPERTY(double progress READ progress NOTIFY changed FINAL)           // 0: nobody knows
    Q_PROPERTY(QString installLabel READ installLabel NOTIFY changed FINAL)
public:
    using PageController::PageController;
    bool isRequired() const;
    bool isOffered() const;
    QString title() const;
    QString detail() const;
    QString whyRequired() const;
    QString problem() const;
    bool isBusy() const;
    double progress() const;
    QString installLabel() const { return isBusy() ? QStringLiteral("Downloading…") : QStringLiteral("Update now"); }
    Q_INVOKABLE void later();
    Q_INVOKABLE void install();

signals:
    void changed();

protected:
    void start() override;

private:
    bool isForStore() const;                 // which updates a phone's program
    std::shared_ptr<WindowsUpdateController> m_update;
    std::shared_ptr<UpdateController> m_store;
};
