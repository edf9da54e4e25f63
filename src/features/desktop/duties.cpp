/*
 * Keeps the set of active duties and emits changed() only when it becomes empty or stops being
 * empty.
 */
#include "features/desktop/duties.h"

void Duties::set(Duty duty, bool active)
{
    const bool busy = isBusy();
    if (active)
        m_active.insert(duty);
    else
        m_active.erase(duty);
    if (isBusy() != busy)
        emit changed();
}

#include "moc_duties.cpp"
