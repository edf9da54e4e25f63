import ".."

ShellWindow { setting: "network"; varies: true; steps: ["click Use as host"] }
