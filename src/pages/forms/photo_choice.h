#pragma once
// The photo of a dish or category in a form: picked from this computer's files, uploaded, removed.
#include "core/async/task.h"
#include <QObject>
#include <QPointer>
#include <QtQml/qqmlregistration.h>
#include <QVariant>
#include <memory>
#include <optional>

// Asks for a photo among this computer's files and gives its path.
Task<std::optional<QString>> pickPhoto(const QObject *page);
QByteArray readPhoto(const QString &path);                   // throws ValidationException

// What a page's controller gives to its photo field, as a QVariant. An upload that was started ends in changed() even when
// the field has gone meanwhile.
class PhotoTarget {
public:
    virtual ~PhotoTarget() = default;
    virtual Task<QString> upload(QByteArray jpeg) = 0;       // gives the photo's address
    virtual void changed(const QString &address) = 0;        // empty when removed
};
Q_DECLARE_METATYPE(std::shared_ptr<PhotoTarget>)

class PhotoChoice : public QObject {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString url MEMBER m_url NOTIFY changed FINAL)         // the stored photo
    Q_PROPERTY(QVariant target MEMBER m_target NOTIFY changed FINAL)  // std::shared_ptr<PhotoTarget>
    Q_PROPERTY(QString shown READ shown NOTIFY changed FINAL)
    Q_PROPERTY(bool busy MEMBER m_busy NOTIFY changed FINAL)
public:
    using QObject::QObject;
    QString shown() const { return !m_picked.isEmpty() ? m_picked : m_removed ? QString() : m_url; }
    Q_INVOKABLE void pick();
    Q_INVOKABLE void remove();

signals:
    void changed();

private:
    static Task<> choose(QPointer<PhotoChoice> field, std::shared_ptr<PhotoTarget> target);
    void show(const QString &picked, bool busy);

    QString m_url, m_picked;   // the picked file shows at once, and for as long as the field is there
    QVariant m_target;
    bool m_removed = false, m_busy = false;
};
