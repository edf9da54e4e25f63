/*
 * Sends menu photos or picks up an earlier scan, then asks for the scan's state on a timer until
 * it is done, closed, failed or refused. Both ways meet in follow(), which starts the timer and
 * the first poll(). What the page shows is not stored: stage() derives it from m_sendError,
 * m_refusal, m_scan and m_scanId, and the texts switch on it. The coroutines hold the page by
 * QPointer and test it after each co_await, because the page may go meanwhile.
 */
#include "pages/menu_import/menu_scan_controller.h"
#include "core/network/api_client.h"
#include "core/widgets/qml_type.h"
#include "pages/menu_import/menu_photos_controller.h"
#include "pages/menu_import/scan_news.h"

MenuScanController::~MenuScanController()
{
    // Only a scan still being read is handed on; m_news is null if start() never ran.
    if (m_news && stage() == Reading)
        m_news->follow(m_scanId, scans());
}

void MenuScanController::start()
{
    m_news = providers().get<ScanNews>();
    m_photos = m_given.value<MenuPhotos>().jpegs;
    m_timer.setInterval(3000);
    connect(&m_timer, &QTimer::timeout, this, &MenuScanController::tick);
    if (m_scanId.isEmpty())
        ::launch("menu photos", send(this));
    else
        follow(m_scanId);
}

MenuScans MenuScanController::scans() const
{
    return {providers().get<ApiClient>(), m_restaurantId};
}

Task<> MenuScanController::send(QPointer<MenuScanController> self)
{
    // Clearing all of these brings stage() back to Sending; a leftover refusal or scan id would
    // win over the new attempt.
    self->m_scan.reset();
    self->m_scanId.clear();
    self->m_sendError.clear();
    self->m_refusal.clear();
    self->m_sent = 0;
    emit self->changed();
    const auto progress = [self](int sent) {
        if (self) {
            self->m_sent = sent;
            emit self->changed();
        }
        return !self.isNull();                        // nobody would hear of them
    };
    std::exception_ptr failure;
    try {
        const MenuScan scan = co_await scanMenu(self->scans(), self->m_photos, progress);
        if (!self)
            co_return;
        self->m_scan = scan;
        co_return self->follow(scan.id);
    } catch (...) {
        failure = std::current_exception();
    }
    if (!self)
        co_return;
    self->m_sendError = messageOf(failure);
    emit self->changed();
}

void MenuScanController::follow(const QString &scanId)
{
    m_scanId = scanId;
    // Each followed scan gets its own minute of quick polls. ScanNews drops the id, so that the
    // scan is not followed in two places, and poll() is launched at once because the timer first
    // fires after 3 seconds.
    m_ticks = 0;
    m_news->forget(scanId);
    m_timer.start();
    ::launch("menu scan", poll(this));
    emit changed();
}

// Most are read within a minute; for the others there is time.
void MenuScanController::tick()
{
    // Ticks come every 3 seconds, so the first 20 cover a minute; after that tick 21 is skipped
    // and tick 22 asks, which makes it every 6 seconds.
    if (++m_ticks <= 20 || m_ticks % 2 == 0)
        ::launch("menu scan", poll(this));
}

Task<> MenuScanController::poll(QPointer<MenuScanController> self)
{
    // While an answer is outstanding further ticks are dropped, so two requests never run side by
    // side.
    if (self->m_polling)
        co_return;
    self->m_polling = true;
    std::optional<MenuScan> scan;
    QString refusal;
    try {
        scan = co_await menuScan(self->scans(), self->m_scanId);
    } catch (const ApiException &answer) {
        // Only a final answer becomes a refusal and stops the timer; other errors leave it empty,
        // and the last known scan stays in place.
        refusal = answer.isFinal() ? answer.message : QString();
    } catch (const std::exception &) {                // the next one may get through
    }
    if (!self)
        co_return;
    self->m_polling = false;
    self->m_refusal = refusal;
    if (scan)
        self->m_scan = scan;
    if (!refusal.isEmpty() || (scan && !scan->isWorking()))
        self->m_timer.stop();
    emit self->changed();
    if (scan && scan->status == ScanStatus::Done)
        emit self->menuFound(QVariant::fromValue(foundOn(*scan)));
}

MenuScanController::Stage MenuScanController::stage() const
{
    // The order matters: a failed sending or a refusal outranks whatever scan was read before.
    // Without a scan, the id tells whether the photos are still under way.
    if (!m_sendError.isEmpty())
        return NotSent;
    if (!m_refusal.isEmpty())
        return Failed;
    if (!m_scan)
        return m_scanId.isEmpty() ? Sending : Reading;
    return m_scan->isWorking() ? Reading : m_scan->status == ScanStatus::Done ? Ready : m_scan->status == ScanStatus::Closed ? Closed : Failed;
}

QString MenuScanController::title() const
{
    switch (stage()) {
    case Sending: return "Sending your photos…";
    case Reading: return "Reading your menu…";
    case Ready: return "Almost there…";
    case NotSent: return "The photos could not be sent";
    case Failed: return "We couldn't read your menu";
    case Closed: break;
    }
    return "Already done";
}

QString MenuScanController::detail() const
{
    const qint64 pages = m_scan ? m_scan->photos : 0;
    switch (stage()) {
    // The photo under way is one past those sent: 0 sent of 5 gives "Photo 1 of 5", and 5 sent
    // stays at 5. The inner max keeps the upper bound of clamp from falling below the lower one
    // when there are no photos.
    case Sending: return "Photo " + QString::number(std::clamp<qsizetype>(m_sent + 1, 1, std::max<qsizetype>(1, m_photos.size()))) + " of " + QString::number(m_photos.size()) + " · keep the app open";
    case Reading: return pages > 0 ? QString::number(pages) + (pages == 1 ? " page" : " pages") + " · usually under a minute" : "Usually under a minute";
    case Ready: return "Matching with your menu";
    case NotSent: return m_sendError;
    // Failed without a refusal can only come from a scan, so m_scan is set here.
    case Failed: return !m_refusal.isEmpty() ? m_refusal : m_scan->message.value_or(QStringLiteral("Please try again."));
    case Closed: break;
    }
    return "This scan was imported or dismissed. Your menu has everything you added from it.";
}

QStringList MenuScanController::photoNotes() const
{
    QStringList notes;
    const QList<PhotoQuality> qualities = m_scan ? m_scan->qualities : QList<PhotoQuality>();
    for (qsizetype i = 0; i < qualities.size(); ++i)
        if (qualities[i] != PhotoQuality::Ok && qualities[i] != PhotoQuality::Repeat)
            notes << "Photo " + QString::number(i + 1) + ": " + photoQualityLabel(qualities[i]) + ". " + photoQualityAdvice(qualities[i]);
    return notes;
}

void MenuScanController::tryAgain()
{
    // A page that only followed a scan has no photos to send again, so it also asks for a retake.
    // After NotSent the same photos are sent once more.
    if (stage() == Failed && (retakeHelps() || m_photos.isEmpty()))
        emit left(QStringLiteral("retake"));
    else
        ::launch("menu photos", send(this));
}

void MenuScanController::leave()
{
    emit left(m_scan || !m_scanId.isEmpty() ? QStringLiteral("sent") : QString());
}

void MenuScanController::reviewed(bool imported)
{
    emit left(imported ? QStringLiteral("imported") : QStringLiteral("sent"));
}

TILLORA_QML_TYPE("Tillora.Pages", MenuScanController)
#include "moc_menu_scan_controller.cpp"
