/*
 * Opens webcams with Qt Multimedia and hands out single pictures on request. A Webcam runs from
 * its construction to its destruction, and frames that come while nobody waits are dropped. next()
 * leaves a question in m_waiting, which the next valid frame or the timer answers, whichever comes
 * first.
 */
#include "platform/cameras.h"
#include "core/async/question.h"
#include <QCamera>
#include <QCameraDevice>
#include <QDir>
#include <QMediaCaptureSession>
#include <QMediaDevices>
#include <QTimer>
#include <QVideoFrame>
#include <QVideoSink>
#include <tuple>

namespace {

// Fluent and fine enough for a code on a phone's screen; more only costs time.
QCameraFormat bestFormat(const QCameraDevice &device)
{
    const auto flaws = [](const QCameraFormat &format) {
        // Compared from left to right, with false before true: slow formats come last, then the
        // width nearest to 1280 wins, then anything but JPEG. So 640 wide at 30 frames a second
        // beats 1280 at 10.
        return std::tuple(format.maxFrameRate() < 15, std::abs(format.resolution().width() - 1280), format.pixelFormat() == QVideoFrameFormat::Format_Jpeg);
    };
    const QList<QCameraFormat> formats = device.videoFormats();
    const auto best = std::ranges::min_element(formats, {}, flaws);
    return best == formats.end() ? QCameraFormat() : *best;
}

class Webcam : public Camera {
public:
    explicit Webcam(const QCameraDevice &device) : m_camera(device)
    {
        QObject::connect(&m_sink, &QVideoSink::videoFrameChanged, &m_sink, [this](const QVideoFrame &frame) {
            // Taking the question out of m_waiting lets one frame answer it and leaves the place
            // free for another next().
            if (m_waiting && frame.isValid())
                std::exchange(m_waiting, nullptr)->answer(frame.toImage());
        });
        m_camera.setCameraFormat(bestFormat(device));
        m_session.setVideoSink(&m_sink);           // before the camera: exchanged in a running picture, GStreamer's sink can wait for ever
        m_session.setCamera(&m_camera);
        m_camera.start();
    }
    Task<QImage> next(int milliseconds) override
    {
        const auto wait = [this, milliseconds](std::unique_ptr<Question> question) {
            m_waiting = std::move(question);
            // The question is the timer's context: once it is answered and destroyed, the timer no
            // longer fires into it.
            QTimer::singleShot(milliseconds, m_waiting.get(), [asked = m_waiting.get()] { asked->answer({}); });
        };
        const QVariant picture = co_await ask(wait);
        co_return picture.value<QImage>();
    }

private:
    // Members are destroyed from the last to the first, so the session goes while its camera and
    // sink still exist.
    QVideoSink m_sink;
    QCamera m_camera;
    QMediaCaptureSession m_session;
    std::unique_ptr<Question> m_waiting;
};

class Webcams : public Cameras {
public:
    int count() override { return int(QMediaDevices::videoInputs().size()); }
    bool areBlocked() override
    {
        // QDir::System is what makes the listing include device files.
        const QFileInfoList devices = QDir("/dev").entryInfoList({"video*"}, QDir::System);
        return std::ranges::any_of(devices, [](const QFileInfo &device) { return !device.isReadable(); });
    }
    // value() gives a null device for an index out of range, where [] would not check.
    std::unique_ptr<Camera> open(int index) override { return std::make_unique<Webcam>(QMediaDevices::videoInputs().value(index)); }
};

}

std::shared_ptr<Cameras> Cameras::build(Providers &)
{
    return std::make_shared<Webcams>();
}
