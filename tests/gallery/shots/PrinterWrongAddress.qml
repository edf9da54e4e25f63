import "../"

AskWindow { ask: "new printer"; keys: "\t\t 192.168.1.500\r" }
