/*
 * Paints a menu page and saves it as a JPEG in the temporary folder.
 */
#include "support/screens/files_at_home.h"
#include <QImage>
#include <QPainter>

void FilesAtHome::saveMenuPage(const QString &name, const QColor &paper) const
{
    QImage page(900, 1200, QImage::Format_RGB32);
    page.fill(paper);
    QPainter painter(&page);
    QFont font = painter.font();
    font.setPixelSize(30);
    painter.setFont(font);
    for (int line = 1; line < 26; ++line) {
        painter.drawText(60, 46 * line, line % 8 == 1 ? "STARTERS AND SOUPS" : "Paneer Tikka, from the tandoor");
        painter.drawText(780, 46 * line, line % 8 == 1 ? "" : "240");
    }
    painter.end();
    page.save(path(name), "JPEG", 90);
}
