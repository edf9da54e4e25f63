/*
 * Plays webcams whose picture is whatever `seen` holds when the shutter answers, so a test can
 * change it between two pictures.
 */
#pragma once
// Webcams that see what a test holds before them.
#include "core/async/question.h"
#include "platform/cameras.h"
#include <QTimer>

class PlayedCameras : public Cameras {
public:
    int number = 0;        // that are plugged in
    bool blocked = false;
    QImage seen;           // none: the camera takes no pictures

    int count() override { return number; }
    bool areBlocked() override { return blocked; }
    std::unique_ptr<Camera> open(int) override { return std::make_unique<Played>(*this); }

private:
    class Played : public Camera {
    public:
        explicit Played(const PlayedCameras &all) : m_all(all) {}
        Task<QImage> next(int) override
        {
            // Taken before the wait, so that the line after it reads no member of a camera that
            // may be gone by then.
            const PlayedCameras &all = m_all;
            const auto shutter = [this](std::unique_ptr<Question> taken) {
                m_taken = std::move(taken);
                // The question is the timer's context: if it is destroyed within the 20
                // milliseconds, the timer never calls it.
                QTimer::singleShot(20, m_taken.get(), [question = m_taken.get()] { question->answer(true); });
            };
            const QVariant taken = co_await ask(shutter);
            co_return taken.toBool() ? all.seen : QImage();
        }

    private:
        const PlayedCameras &m_all;
        std::unique_ptr<Question> m_taken;
    };
};
