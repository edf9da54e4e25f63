/*
 * Computes three fading sine notes as 16-bit mono samples and plays them on the default output.
 * The buffer belongs to the sink and the sink to the owner, so both go when the sound ends or the
 * owner does.
 */
#include "platform/bell.h"
#include <QAudioDevice>
#include <QAudioSink>
#include <QBuffer>
#include <QMediaDevices>
#include <cmath>
#include <numbers>

static QByteArray notes(int rate)
{
    QByteArray samples;
    for (const double pitch : {880.0, 1108.7, 1318.5}) {
        // A fifth of a second for each note: 8820 samples at 44100 Hz, by the end of which the
        // fade is down to about 0.17.
        for (int i = 0; i < rate / 5; ++i) {
            const double time = double(i) / rate, fade = std::exp(-9 * time);
            const auto value = qint16(24000 * fade * std::sin(2 * std::numbers::pi * pitch * time));
            samples.append(reinterpret_cast<const char *>(&value), sizeof value);
        }
    }
    return samples;
}

void ringBell(QObject *owner)
{
    const QAudioDevice speaker = QMediaDevices::defaultAudioOutput();
    QAudioFormat format;
    format.setSampleRate(44100);
    format.setChannelCount(1);
    format.setSampleFormat(QAudioFormat::Int16);
    if (speaker.isNull() || !speaker.isFormatSupported(format))
        return;
    auto *sink = new QAudioSink(speaker, format, owner);
    auto *sound = new QBuffer(sink);
    sound->setData(notes(format.sampleRate()));
    sound->open(QIODevice::ReadOnly);
    QObject::connect(sink, &QAudioSink::stateChanged, sink, [sink](QAudio::State state) {
        // Idle means that the buffer has run out. The sink is still emitting here, so it is
        // deleted later.
        if (state == QAudio::IdleState || state == QAudio::StoppedState)
            sink->deleteLater();
    });
    sink->start(sound);
}
