/*
 * Checks the customer form from typing to saving. readMapText turns the one map field into a link,
 * a place or both, or else a problem; complaints() names the fields to correct; withChanges then
 * carries over to the stored customer only what differs between the draft as opened and as typed.
 * That comparison keeps what others wrote while the form was open.
 */
#include "features/customers/customer_draft.h"
#include "features/customers/map_text.h"
#include <gtest/gtest.h>

TEST(MapText, IsALinkOrCoordinates)
{
    const LatLng temple{12.9716, 77.5946};
    // A text can be a link, a place or both. Typed coordinates need decimals, so "12, 77" is
    // refused, and a latitude above 90 is no place. The first two cases give the same place
    // because further decimals are rounded away. For links the host itself must match: a map
    // address later in the text or as the start of another domain doesn't count.
    const struct { const char *text; bool link; std::optional<LatLng> place; } cases[] = {
        {"12.9716, 77.5946", false, temple},
        {"12.97160004,77.5946", false, temple},
        {"12, 77", false, {}},
        {"91.5, 77.5", false, {}},
        {"https://maps.app.goo.gl/x1", true, {}},
        {"https://goo.gl/maps/x1", true, {}},
        {"https://goo.gl/x1", false, {}},
        {"https://maps.google.co.in/?q=12.9716,77.5946", true, temple},
        {"https://www.google.com/maps/place/X/@12.9,77.5,17z/data=!3d12.9716!4d77.5946", true, temple},      // the marker, not the map's middle
        {"https://www.google.com/maps/@95.0,77.5,3z?q=12.9716%2C77.5946", true, temple},
        {"HTTPS://maps.google.com/x", true, {}},
        {"http://maps.google.com/x", false, {}},
        {"https://google.com.evil.example/maps/x", false, {}},
        {"https://evil.example/maps?maps.google.com", false, {}},
        {"behind the temple", false, {}},
    };
    for (const auto &[text, link, place] : cases) {
        const MapReading reading = readMapText(text);
        EXPECT_EQ(reading.link.has_value(), link) << text;
        EXPECT_EQ(reading.place, place) << text;
        // There is a problem exactly when neither a link nor a place was found.
        EXPECT_EQ(reading.problem.isEmpty(), link || place) << text;
    }
    const QString longLink = "https://maps.google.com/" + QString(300, 'x');
    // The link is too long to keep, but the place in it is still used.
    EXPECT_EQ(readMapText(longLink + "?q=12.9716,77.5946"), (MapReading{.place = temple}));
    EXPECT_FALSE(readMapText(longLink).problem.isEmpty()) << "nothing would be kept of it";
    EXPECT_EQ(readMapText("  "), MapReading());
    EXPECT_EQ(pastedMapLink("We are here: https://maps.app.goo.gl/x1 (2nd floor)"), "https://maps.app.goo.gl/x1");
}

TEST(CustomerDraft, SaysWhatToCorrect)
{
    // An empty field name means that nothing is wrong. The limits are tried from both sides where
    // it matters, as with names of 60 and 61 characters. Phone numbers may have signs between the
    // digits, and a GSTIN may be in small letters with spaces around it.
    const struct { CustomerDraft draft; const char *field, *complaint; } cases[] = {
        {{.name = "  "}, "name", "Enter the customer’s name"},
        {{.name = QString(61, 'x')}, "name", "At most 60 characters"},
        {{.name = QString(60, 'x')}, "", ""},
        {{.name = "Asha", .phone = "+91 (98765) 432-10"}, "", ""},
        {{.name = "Asha", .phone = "12345"}, "phone", "Enter a phone number (6–15 digits)"},
        {{.name = "Asha", .email = "asha@mail"}, "email", "Enter a valid email"},
        {{.name = "Asha", .map = "12, 77"}, "map", "Paste a Google Maps link, or type latitude, longitude"},
        {{.name = "Asha", .gstin = " 29abcde1234f1z5 "}, "", ""},
        {{.name = "Asha", .gstin = "29ABCDE1234F1X5"}, "gstin", "A GSTIN is 15 characters, like 29ABCDE1234F1Z5"},
        {{.name = "Asha", .creditLimit = "5.000.00"}, "creditLimit", "Enter an amount"},
        {{.name = "Asha", .creditLimit = "5k"}, "creditLimit", "Enter an amount"},
        {{.name = "Asha", .opening = "-5"}, "opening", "Enter an amount"},
        {{.name = "Asha", .creditLimit = " ", .opening = "1,200.50"}, "", ""},
    };
    for (const auto &[draft, field, complaint] : cases) {
        const auto complaints = draft.complaints(CustomerDraft());
        // Must stop here on a mismatch, since first() may not be called on an empty list.
        ASSERT_EQ(complaints.size(), *field ? 1 : 0) << field << complaint;
        if (*field)
            EXPECT_EQ(complaints.first(), std::pair(QString(field), QString(complaint)));
    }
}

TEST(CustomerDraft, WhatIsNotTouchedStaysAsItIsStored)
{
    const Customer stored{.id = "c", .name = "Asha", .phone = "98 7654", .location = LatLng{12, 77}, .mapsLink = "https://maps.app.goo.gl/x1", .creditLimit = 50000,
                          .balance = 300, .entries = 2};
    const CustomerDraft opened = CustomerDraft::of(stored);
    // Written with a decimal even for whole degrees, because "12, 77" would be refused when read
    // back.
    EXPECT_EQ(opened.map, "12.0, 77.0");
    CustomerDraft typed = opened;
    typed.phone = "9876543210";
    EXPECT_TRUE(typed.complaints(opened).isEmpty());

    Customer now = stored;                       // others have written meanwhile
    now.address = "12 MG Road";
    now.balance = 900;
    Customer expected = now;
    expected.phone = "9876543210";
    // Both drafts have the same map text, so the map isn't a change, and the stored link survives
    // though the field showed only the pin. The new address and balance come from now.
    EXPECT_EQ(withChanges(now, opened.customer(), typed.customer()), expected) << "the pin and the link are still there";

    typed.map = "18.5, 73.8";
    expected.location = LatLng{18.5, 73.8};
    // A new place drops the old link, which would lead somewhere else.
    expected.mapsLink.reset();
    EXPECT_EQ(withChanges(now, opened.customer(), typed.customer()), expected);
}
