#pragma once
// The webcams of this computer.
#include "core/async/task.h"
#include <QImage>
#include <memory>

class Providers;

// One that is open, for as long as somebody holds it.
class Camera {
public:
    virtual ~Camera() = default;
    // The next picture that it takes; an empty one when none comes in time or the camera is let go.
    virtual Task<QImage> next(int milliseconds) = 0;
};

class Cameras {
public:
    virtual ~Cameras() = default;
    static std::shared_ptr<Cameras> build(Providers &providers);

    virtual int count() = 0;
    virtual bool areBlocked() = 0;   // there are some that this person may not use
    virtual std::unique_ptr<Camera> open(int index) = 0;
};
