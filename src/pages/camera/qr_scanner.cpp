/*
 * Shows a webcam's pictures and looks for QR codes in them. restart() opens a camera and launches
 * watch(), which fetches pictures in a loop and hands one to read() whenever no other is being
 * decoded. Each restart or stop raises m_run; both coroutines compare it with their own number
 * after waiting, so what is left of an earlier run changes nothing.
 */
#include "pages/camera/qr_scanner.h"
#include "core/async/on_worker.h"
#include "core/widgets/qml_type.h"
#include "features/media/read_qr.h"

namespace {

constexpr int patienceAtStart = 10000, patience = 1000, pauseAfterFailure = 400;   // milliseconds
constexpr int mostFailures = 5;
constexpr int sameCodeFor = 2000;

}

void QrScanner::restart()
{
    const auto cameras = providers().get<Cameras>();
    ++m_run;
    m_camera.reset();
    m_lastText.clear();
    m_count = cameras->count();
    if (m_count == 0)
        return stop(cameras->areBlocked() ? "This computer is blocking the camera. Ask whoever looks after it for access, or go back and type the code."
                                          : "No webcam found. Plug one in, open a picture of the code, or go back and type the code.");
    // m_index only grows and the remainder picks the camera: with two, 0, 1 and 2 open the first,
    // the second and the first again.
    m_camera = cameras->open(m_index % m_count);
    show({});
    launch(watch(this, m_run));
}

void QrScanner::useOther()
{
    ++m_index;
    restart();
}

Task<> QrScanner::watch(Self self, int run)
{
    const auto isOver = [&] { return !self || self->m_run != run; };
    int failures = 0;
    while (!isOver()) {
        const bool isFirst = self->starting();
        const QImage picture = co_await self->m_camera->next(isFirst ? patienceAtStart : patience);
        if (isOver())
            co_return;
        if (!picture.isNull()) {
            failures = 0;
            self->show(picture);
            if (!self->m_isReading)
                self->launch(read(self, run, picture));
        } else if (isFirst) {
            self->stop("The webcam didn’t start. Close other apps using it, or go back and type the code.");
        } else if (++failures == mostFailures) {
            // A good picture resets the count. If each wait takes its full second, five failures
            // last 5 × 1000 + 4 × 400 = 6600 ms.
            self->stop("The webcam stopped. Plug it back in, or go back and type the code.");
        } else {
            co_await pause(pauseAfterFailure);
        }
    }
}

Task<> QrScanner::read(Self self, int run, QImage picture)
{
    self->m_isReading = true;
    const std::optional<QString> text = co_await onWorker([picture] { return readQr(picture); });
    if (!self)
        co_return;
    // Reset before the runs are compared, or a restart during decoding would keep the new run from
    // reading.
    self->m_isReading = false;
    if (!text || self->m_run != run)
        co_return;
    const bool isSame = *text == self->m_lastText && !self->m_lastTextStays.hasExpired();
    self->m_lastText = *text;
    // Each reading extends the time: a code read at 0, 1500 and 3000 ms is reported once, and
    // again only after a gap of 2000 ms.
    self->m_lastTextStays.setRemainingTime(sameCodeFor);
    if (!isSame)
        emit self->found(*text);
}

void QrScanner::show(const QImage &picture, const QString &problem)
{
    m_picture = picture;
    m_problem = problem;
    emit changed();
}

void QrScanner::stop(const QString &problem)
{
    ++m_run;
    m_camera.reset();
    show({}, problem);
}

TILLORA_QML_TYPE("Tillora.Pages", QrScanner)
#include "moc_qr_scanner.cpp"
