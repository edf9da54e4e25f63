/*
 * Gives GStreamer a device provider with one made-up webcam and takes pictures from it through
 * Cameras. The provider has to be registered before Cameras is built, so that the webcam is found
 * among the system's devices. The test then checks which of the offered sizes is chosen, and that
 * letting go of the camera wakes whoever still waits for a picture.
 */
#include "core/async/async.h"
#include "core/providers.h"
#include "platform/cameras.h"
#include "support/wait.h"
#include <gst/gst.h>
#include <gtest/gtest.h>

namespace {

// A webcam as the system's media framework offers it: GStreamer's test picture, in sizes as real ones have them.
struct TestWebcam {
    // GObject treats a pointer to the object as one to its parent, so the parent must be the first
    // member. The same holds for the class structs and for the port below.
    GstDevice device;
};
struct TestWebcamClass {
    GstDeviceClass device;
};
// Generates test_webcam_get_type() and expects functions named test_webcam_init and
// test_webcam_class_init, which is why these names can't be chosen freely.
G_DEFINE_TYPE(TestWebcam, test_webcam, GST_TYPE_DEVICE)

GstElement *openWebcam(GstDevice *, const char *name)
{
    GstElement *source = gst_element_factory_make("videotestsrc", name);
    // A live source gives its pictures at the pace of the frame rate, like a camera, and not as
    // fast as they can be made.
    g_object_set(source, "is-live", true, nullptr);
    return source;
}
void test_webcam_init(TestWebcam *) {}
void test_webcam_class_init(TestWebcamClass *webcam) { webcam->device.create_element = openWebcam; }

struct TestPort {
    GstDeviceProvider provider;
};
struct TestPortClass {
    GstDeviceProviderClass provider;
};
G_DEFINE_TYPE(TestPort, test_port, GST_TYPE_DEVICE_PROVIDER)

gboolean plugIn(GstDeviceProvider *port)
{
    // Each size but the second has a drawback: the first is small, the third manages just 5
    // pictures a second and the last is very large. The test expects 1280 by 720.
    GstCaps *sizes = gst_caps_from_string("video/x-raw,format=YUY2,width=640,height=480,framerate=30/1;"
                                          "video/x-raw,format=YUY2,width=1280,height=720,framerate=30/1;"
                                          "video/x-raw,format=YUY2,width=1280,height=960,framerate=5/1;"
                                          "video/x-raw,format=YUY2,width=3840,height=2160,framerate=30/1");
    void *webcam = g_object_new(test_webcam_get_type(), "display-name", "Test webcam", "device-class", "Video/Source", "caps", sizes, nullptr);
    // The webcam holds its own reference to the sizes, so the one from parsing is given back.
    gst_caps_unref(sizes);
    gst_device_provider_device_add(port, GST_DEVICE(webcam));
    return true;
}
void test_port_init(TestPort *) {}
void test_port_class_init(TestPortClass *port)
{
    port->provider.start = plugIn;
    port->provider.stop = [](GstDeviceProvider *) {};
    gst_device_provider_class_set_static_metadata(&port->provider, "Test port", "Source/Video", "Has a webcam", "Tillora");
}

gboolean addPort(GstPlugin *plugin)
{
    return gst_device_provider_register(plugin, "testport", GST_RANK_PRIMARY, test_port_get_type());
}

}

TEST(Cameras, AWebcamTakesPicturesUntilItIsLetGo)
{
    gst_init(nullptr, nullptr);
    ASSERT_TRUE(gst_plugin_register_static(GST_VERSION_MAJOR, GST_VERSION_MINOR, "testport", "Test port", addPort, "1", "LGPL", "tests", "tests", "tests"));
    Providers nobody;
    const auto cameras = Cameras::build(nobody);
    ASSERT_EQ(cameras->count(), 1);
    std::unique_ptr<Camera> webcam = cameras->open(0);
    for (int i = 0; i < 3; ++i)
        EXPECT_EQ(waitFor(webcam->next(10000)).size(), QSize(1280, 720)) << "not the size in which codes are read best";

    bool ended = false;
    const auto wait = [](Camera &camera, bool &ended) -> Task<> {
        // An empty picture ends the loop. The camera is gone by then, and the coroutine doesn't
        // touch it again.
        while (!(co_await camera.next(10000)).isNull()) {}
        ended = true;
    };
    const auto waiting = wait(*webcam, ended);
    webcam.reset();
    EXPECT_TRUE(spinUntil([&] { return ended; }, 5000)) << "whoever waits for a picture waits for ever";
}
