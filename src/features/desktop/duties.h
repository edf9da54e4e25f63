#pragma once
// What this device does for the others of its restaurant. While it does, closing the window only hides it.
#include <QObject>
#include <set>

enum class Duty { Hosting, Printing };   // the local network; tickets of devices without a printer

class Duties : public QObject {
    Q_OBJECT
public:

    void set(Duty duty, bool active);
    bool has(Duty duty) const { return m_active.contains(duty); }
    bool isBusy() const { return !m_active.empty(); }

signals:
    void changed();   // isBusy()

private:
    std::set<Duty> m_active;
};
