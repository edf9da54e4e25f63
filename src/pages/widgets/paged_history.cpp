/*
 * Runs the loads of a history one at a time: start() calls load(), whose coroutine reports back
 * through begin() and end(). While one runs, a wish for the newest entries is kept and follows it,
 * whereas one for older entries is dropped. After a page that succeeds, end() asks for older ones
 * until the period is covered.
 */
#include "pages/widgets/paged_history.h"
#include "core/widgets/qml_type.h"
#include <QLocale>

void PagedHistory::start(bool fresh)
{
    m_isFresh = fresh;
    load(fresh);
}

void PagedHistory::refresh()
{
    m_dropsOlder = true;
    catchUp();
}

void PagedHistory::catchUp()
{
    if (m_loading)
        m_again = true;
    else
        start(true);
}

void PagedHistory::loadOlder()
{
    if (!m_loading)
        start(false);
}

void PagedHistory::reached()
{
    if (hasOlder() && m_error.isEmpty())
        loadOlder();
}

void PagedHistory::retry()
{
    if (m_isFresh)
        catchUp();
    else
        loadOlder();
}

bool PagedHistory::isWhole() const
{
    const auto back = since();
    // Strictly earlier, since more entries may share the very time at which the period begins.
    return !hasOlder() || (back && oldest() < *back);
}

QString PagedHistory::countedSince() const
{
    return isWhole() ? QString() : "Since " + QLocale::c().toString(oldest().date(), QStringLiteral("d MMM yyyy"));
}

void PagedHistory::fillBack()
{
    if (since() && !isWhole() && m_error.isEmpty())
        loadOlder();
}

void PagedHistory::forget()
{
    // A load that still runs holds the former number, so isCurrent() rejects its result.
    ++m_load;
    m_loading = m_again = false;
    m_mayHaveOlder = true;
    m_error.clear();
    drop();
    emit changed();
}

int PagedHistory::begin()
{
    m_loading = true;
    m_error.clear();
    emit changed();
    return m_load;
}

void PagedHistory::end(const QString &error)
{
    m_loading = false;
    m_error = error;
    if (std::exchange(m_again, false))
        start(true);
    else
        emit changed();
    if (error.isEmpty())
        fillBack();
}

TILLORA_QML_TYPE("Tillora.Pages", PagedHistory)
#include "moc_paged_history.cpp"
