#pragma once
// One folder of this computer, as the file dialog shows it: its folders first, then the files that fit.
#include <QObject>
#include <QtQml/qqmlregistration.h>
#include <QVariant>

class Folder : public QObject {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString path MEMBER m_path NOTIFY changed FINAL)
    Q_PROPERTY(QStringList patterns MEMBER m_patterns NOTIFY changed FINAL)   // such as "*.jpg"
    Q_PROPERTY(QString parentPath READ parentPath NOTIFY changed FINAL)       // empty at the top
    Q_PROPERTY(QVariantList entries READ entries NOTIFY changed FINAL)        // {name, path, folder, picture}
public:
    explicit Folder(QObject *parent = nullptr) : QObject(parent) {}
    Folder(QString path, QStringList patterns, QObject *parent) : QObject(parent), m_path(std::move(path)), m_patterns(std::move(patterns)) {}
    QString parentPath() const;
    QVariantList entries() const;

signals:
    void changed();

private:
    QString m_path;
    QStringList m_patterns;
};
