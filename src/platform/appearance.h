#pragma once
// How people have set up their desktop: light or dark, with or without motion, with larger text.
#include <QDBusConnection>
#include <QDBusVariant>
#include <QObject>

// Light and moving until the desktop says otherwise; many never do.
class DesktopAppearance : public QObject {
    Q_OBJECT
public:
    explicit DesktopAppearance(const QDBusConnection &bus = QDBusConnection::sessionBus());

    bool isDark() const { return m_dark; }
    bool wantsLessMotion() const { return m_lessMotion; }
    double textScale() const { return m_textScale; }     // 1 to 1.3

signals:
    void changed();

private slots:
    void settingChanged(const QString &group, const QString &key, const QDBusVariant &value);

private:
    void read(const QString &group, const QString &key, const QVariant &value);

    bool m_dark = false, m_lessMotion = false;
    double m_textScale = 1;
};
