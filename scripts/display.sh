# Without a display the window is served to VNC viewers on this machine, for as long as the program runs.
if [ -z "${DISPLAY:-}${WAYLAND_DISPLAY:-}${QT_QPA_PLATFORM:-}" ]; then
    read -r number < <(exec Xtigervnc -displayfd 1 -localhost -SecurityTypes None -AcceptSetDesktopSize=0 \
        -geometry 1280x720 -depth 24 -terminate 2> /dev/null) || stop "There is no display here, and no VNC server could be started."
    export DISPLAY=":$number" QT_QUICK_BACKEND=software     # a graphics processor doesn't draw there
    echo "There is no display here. A VNC viewer on this machine shows the window at localhost:$((5900 + number))"
fi
