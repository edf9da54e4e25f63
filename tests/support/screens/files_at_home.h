#pragma once
// The person's own folder, where the file dialog begins: empty but for what a test puts there.
#include <QColor>
#include <QTemporaryDir>

class FilesAtHome {
public:
    FilesAtHome() { qputenv("HOME", m_folder.path().toUtf8()); }
    ~FilesAtHome() { qputenv("HOME", m_before); }
    QString path(const QString &name) const { return m_folder.filePath(name); }
    void saveMenuPage(const QString &name, const QColor &paper = Qt::white) const;     // a photo of a printed menu

private:
    const QTemporaryDir m_folder;
    const QByteArray m_before = qgetenv("HOME");
};
