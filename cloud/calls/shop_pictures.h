#pragma once
// Pictures of what the shop sells, drawn when somebody asks for them.
#include <QByteArray>
#include <QString>

namespace cloud {

QByteArray shopPicturePng(const QString &name);      // such as "printer"; empty for one that it doesn't have

}
