/*
 * Plays a person at the keyboard and mouse against a QML page of controls, then checks what the
 * page recorded. Most tests act through Person, which finds controls by the name they show, and
 * read the outcome from window properties such as station, opened or printed. A control that looks
 * right but doesn't tell the page therefore fails. The fixture gives each test its own folder,
 * database and window, so nothing carries over between tests, while the steps within a test build
 * on each other.
 */
#include "journeys/person.h"
#include "pages/forms/photo_choice.h"
#include <QBuffer>
#include <QClipboard>
#include <QGuiApplication>
#include <QHttpServer>
#include <QImage>
#include <QQmlComponent>
#include <QQuickItem>
#include <QTemporaryDir>
#include <QTest>
#include <gtest/gtest.h>

namespace {

// The order of the members matters. home is read before the constructor's body replaces HOME,
// folder exists before till takes its path from it, and person needs till. Destruction runs the
// other way round, so the database's folder goes after the till.
class Controls : public testing::Test {
protected:
    Controls() : till(folder.filePath("tillora.sqlite"))
    {
        // Set before the page opens. The photo test saves dish.png in this folder and later picks
        // it by its bare name.
        qputenv("HOME", folder.path().toUtf8());
        till.open(QUrl::fromLocalFile(SHOTS "../../journeys/Controls.qml"));
    }
    ~Controls() override { qputenv("HOME", home); }
    // A property the window doesn't have gives an invalid QVariant, so a misspelt name fails the
    // comparison instead of stopping the build.
    QVariant page(const char *property) { return till.window().property(property); }
    // In scene coordinates, so items with different parents can be compared. The item must exist,
    // because the result of find is used at once.
    double top(const QString &name) { return person.find(name)->mapToScene({}).y(); }

    const QByteArray home = qgetenv("HOME");
    QTemporaryDir folder;
    Till till;
    Person person{till, "controls"};
};

// Notes what the photo control hands over. upload alone leaves address as it was; only changed
// sets it, which lets a test tell a failed upload from a finished one.
class Uploads : public PhotoTarget {
public:
    Task<QString> upload(QByteArray photo) override
    {
        // Noted before the failure is thrown, so size is set even when the upload fails.
        size = photo.size();
        if (fails)
            throw NetworkException("no route");
        co_return QStringLiteral("https://cloud.test/photo");
    }
    void changed(const QString &url) override { address = url; }

    qsizetype size = 0;
    bool fails = false;
    QString address = "old";
};

}

TEST_F(Controls, ASelectFollowsTypedLetters)
{
    QMetaObject::invokeMethod(person.find("Station"), "forceActiveFocus");
    person.type("bar");
    EXPECT_EQ(page("station"), "bar");
    // The closed list changes its value at once, from bar to tandoor. Opening it with Space and
    // leaving with Escape then keeps tandoor.
    person.press("Down");
    EXPECT_EQ(page("station"), "tandoor");
    person.press("Space");
    person.sees("Balcony");
    person.press("Escape");
    person.seesNo("Balcony");
    EXPECT_EQ(page("station"), "tandoor");
    person.click("Station");
    person.click("Kitchen");
    EXPECT_EQ(page("station"), "kitchen");
}

TEST_F(Controls, ASuggestFieldFindsWhatIsTyped)
{
    const auto text = [this](const char *name) { return person.find(name)->property("text"); };
    person.click("Country");
    person.sees("Nepal");
    // Letters from the middle of a name count: "oce" finds British Indian Ocean Territory.
    person.type("oce");
    person.seesNo("Nepal");
    // The first Return only takes the suggestion, so submitted stays 0; the second one submits the
    // page.
    person.press("Return");
    EXPECT_EQ(page("country"), "IO");
    EXPECT_EQ(page("submitted"), 0);
    person.press("Return");
    EXPECT_EQ(page("submitted"), 1);
    // The cases run in order on one page. "nepal" with Tab sets NP, and the two after it expect NP
    // again because half a name and Escape both restore the last choice.
    const struct { const char *what, *typed, *key, *country; } cases[] = {
        {"the whole name counts before the first in the list", "india", "Return", "IN"},
        {"down the list", "in", "Down Return", "IO"},
        {"leaving it", "nepal", "Tab", "NP"},
        {"leaving it half typed", "in", "Tab", "NP"},
        {"Escape", "india", "Escape", "NP"},
    };
    for (const auto &[what, typed, keys, country] : cases) {
        person.fill("Country", typed);
        for (const QString &key : QString(keys).split(' '))
            person.press(key);
        EXPECT_EQ(page("country"), country) << what;
        EXPECT_EQ(text("Country"), QString(country) == "NP" ? "Nepal" : QString(country) == "IN" ? "India" : "British Indian Ocean Territory") << what;
    }
    // Times are minutes since midnight: 9:10 is 9 × 60 + 10 = 550, and "930" without a colon is
    // 570.
    person.fill("Opens", "9:10");        // not in the list
    person.press("Return");
    EXPECT_EQ(page("opens"), 550);
    person.fill("Opens", "930");
    person.press("Tab");
    EXPECT_EQ(page("opens"), 570);
    EXPECT_EQ(text("Opens"), "9:30 AM");
    person.press("Shift+Tab");
    person.press("Down");
    person.press("Down");
    person.press("Return");
    EXPECT_EQ(page("opens"), 600);
}

// The controls follow the page's value. The page counts the click on Refused but leaves its value
// false, so the switch must stay off.
TEST_F(Controls, ShowWhatThePageSaysAndNotWhatWasClicked)
{
    person.click("Refused");
    EXPECT_EQ(page("asked"), 1);
    EXPECT_FALSE(person.find("Refused")->property("value").toBool());
    person.click("More copies");
    EXPECT_EQ(page("copies"), 5);
    EXPECT_FALSE(person.find("More copies")->isEnabled());
}

TEST_F(Controls, TheMouseShowsWhatAControlDoes)
{
    QQuickItem *photo = person.find("Photo");
    photo->forceActiveFocus();           // brings it into sight
    // Two points a few pixels apart, so that the pointer moves over the control wherever it was
    // before.
    for (const int step : {5, 8})
        QTest::mouseMove(&till.window(), photo->mapToScene(QPointF(step, step)).toPoint());
    person.sees("Choose a file");
}

TEST_F(Controls, AListIsOneStopOfTheTabKey)
{
    QMetaObject::invokeMethod(person.find("Fewer copies"), "forceActiveFocus");
    // Two Tabs reach the list, and the arrows move inside it. From the last row a single Tab
    // leaves for the next control.
    for (const char *key : {"Tab", "Tab", "Down", "Down", "Return"})
        person.press(key);
    EXPECT_EQ(page("opened"), 2);
    person.press("End");
    person.press("Return");
    EXPECT_EQ(page("opened"), 49);
    person.press("Tab");
    EXPECT_TRUE(person.find("Far below")->hasActiveFocus());
    EXPECT_LT(top("Far below"), 300) << "the focus is out of sight";
}

TEST_F(Controls, AGroupOfChoicesIsOneStopOfTheTabKey)
{
    const auto at = [this](const char *name) { return person.find(name)->hasActiveFocus(); };
    person.click("Opens");
    person.press("Tab");
    EXPECT_TRUE(at("Non-veg")) << "it begins at the chosen one";
    // Arrows move the focus alone: food stays 2 until Space makes it 3.
    person.press("Right");
    EXPECT_EQ(page("food"), 2) << "going by chooses nothing";
    person.press("Space");
    EXPECT_EQ(page("food"), 3);
    person.press("Right");
    EXPECT_TRUE(at("Egg")) << "it is the last";
    person.press("Home");
    EXPECT_TRUE(at("Veg"));
    person.press("Tab");
    EXPECT_TRUE(at("As a list"));
    // Coming back lands on Egg, the chosen one, though the focus left from Veg.
    person.press("Shift+Tab");
    EXPECT_TRUE(at("Egg"));
}

TEST_F(Controls, APageOverAnotherHasTheKeyboardAndGivesItBack)
{
    // A second till with its own database file, so the two don't share data.
    Till other(folder.filePath("other.sqlite"));
    other.open(QUrl::fromLocalFile(SHOTS "../../journeys/Pages.qml"));
    Person guest(other, "pages");
    guest.click("Search dishes");
    guest.type("pan");
    const QPointer<QQuickItem> search = guest.find("Search dishes");
    QMetaObject::invokeMethod(&other.window(), "open", Q_ARG(QString, "WinHelpPage"));
    guest.sees("Help and about");
    guest.type("lost");
    guest.press("Tab");
    EXPECT_FALSE(search->hasActiveFocus());
    QMetaObject::invokeMethod(&other.window(), "goBack");
    guest.sees("Search dishes");
    // Continues the text from before the help page: "pan" and "eer" make "paneer". Had "lost"
    // reached the search, it would stand in between.
    guest.type("eer");
    EXPECT_EQ(search->property("text"), "paneer");
}

TEST_F(Controls, AValueIsCopiedByAClick)
{
    person.click("Copy GSTIN");
    person.sees("GSTIN copied");
    EXPECT_EQ(QGuiApplication::clipboard()->text(), "27AAAAA0000A1Z5");
}

TEST_F(Controls, ARowHasAMenuForMouseAndKeyboard)
{
    const QQuickItem *row = person.find("Row 1");
    QTest::mouseClick(&till.window(), Qt::RightButton, {}, row->mapToScene(QPointF(40, 10)).toPoint());
    person.click("Print again");
    person.seesNo("Print again");
    EXPECT_EQ(page("printed"), 1);
    EXPECT_EQ(page("opened"), -1) << "the right button opened the row";

    // The click gives the row the focus, which the Menu key needs to know whose menu to open.
    person.click("Row 1");
    person.press("Menu");
    person.sees("Print again");
    person.press("Down");
    person.press("Return");
    person.seesNo("Print again");
    EXPECT_EQ(page("printed"), 2);
}

TEST_F(Controls, ASettingStacksInANarrowPane)
{
    EXPECT_LT(top("Choose"), 320 + 34);
    till.window().setProperty("tileWidth", 519);
    EXPECT_GT(top("Choose"), 320 + 34);
    till.window().setProperty("tileWidth", 800);
    const QQuickItem *button = person.find("Choose");
    // The right edge is the button's left edge plus its width, mapped to the scene.
    EXPECT_EQ(button->mapToScene(QPointF(button->width(), 0)).x(), 800 + 18) << "not at the right end";
}

TEST_F(Controls, APhotoIsUploadedOrStaysAsItWas)
{
    QImage(300, 200, QImage::Format_RGB32).save(folder.filePath("dish.png"));
    const auto uploads = std::make_shared<Uploads>();
    // Wrapped as a pointer to PhotoTarget, since QVariant treats a pointer to Uploads as another
    // type. uploads still points to the same object.
    till.window().setProperty("photo", QVariant::fromValue(std::shared_ptr<PhotoTarget>(uploads)));
    const auto pick = [&] {
        QMetaObject::invokeMethod(person.find("Photo"), "forceActiveFocus");
        person.click("Photo");
        person.click("dish.png");
        person.seesNo("dish.png");
    };
    uploads->fails = true;
    pick();
    person.sees("Connect to the internet to add a photo.");
    EXPECT_EQ(uploads->address, "old");
    // After a failed upload there is no photo to remove, so find gives null.
    EXPECT_FALSE(person.find("Remove photo"));

    uploads->fails = false;
    pick();
    person.until([&] { return uploads->address == "https://cloud.test/photo"; }, "the photo is uploaded");
    EXPECT_GT(uploads->size, 100);
    person.sees("Remove photo");
    QMetaObject::invokeMethod(person.find("Remove photo"), "forceActiveFocus");
    person.press("Space");
    EXPECT_EQ(uploads->address, "");
    person.seesNo("Remove photo");
}

TEST_F(Controls, APhotoOfTheCloudShowsAgainWithoutIt)
{
    int served = 0;
    QHttpServer cloud;
    cloud.route("/dish", [&] {
        QBuffer png;
        QImage(300, 200, QImage::Format_RGB32).save(&png, "png");
        ++served;
        return QHttpServerResponse("image/png", png.data());
    });
    // The port is whatever listen got, and the time in the query makes the address new, so a copy
    // kept by an earlier run can't answer.
    const QString address = QStringLiteral("http://127.0.0.1:%1/dish?%2").arg(cloud.listen(QHostAddress::LocalHost)).arg(QDateTime::currentMSecsSinceEpoch());
    const auto shows = [&](int width) {
        QQmlComponent component(&till.engine);
        component.setData("import Tillora.Kit\nPicture {}", QUrl("qrc:/test.qml"));
        const std::unique_ptr<QObject> picture(component.createWithInitialProperties({{"url", address}, {"width", width}, {"height", 40}}));
        person.until([&] { return picture->property("status").toInt() == 1; }, "the photo shows");
    };
    shows(40);
    // The first picture is gone by now and this one has another width, yet the server must not be
    // asked again.
    shows(60);
    EXPECT_EQ(served, 1);
}
