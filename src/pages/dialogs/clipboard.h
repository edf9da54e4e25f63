#pragma once
// Puts a text where it can be pasted from, and says so: "Phone copied".
#include <QObject>
#include <QtQml/qqmlregistration.h>

void copyText(const QObject *page, const QString &label, const QString &text);

class Clipboard : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_SINGLETON
public:
    using QObject::QObject;
    Q_INVOKABLE void copy(const QObject *page, const QString &label, const QString &text) const { copyText(page, label, text); }
};
