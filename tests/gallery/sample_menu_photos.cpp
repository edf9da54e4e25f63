/*
 * Writes the pages in the constructor, so they are there once QML has made the object.
 */
#include "gallery/sample_menu_photos.h"
#include <QtQml/qqml.h>

SampleMenuPhotos::SampleMenuPhotos(QObject *parent) : QObject(parent)
{
    for (const int page : {1, 2, 3})
        m_home.saveMenuPage(QString("page %1.jpg").arg(page), page == 3 ? QColor(40, 36, 32) : QColor(252, 248, 238));
}

// Runs at static initialisation, before any QML is loaded.
static const int known = qmlRegisterType<SampleMenuPhotos>("Tillora.Gallery", 1, 0, "SampleMenuPhotos");
#include "moc_sample_menu_photos.cpp"
