// After a month: a new customer, who can't be saved yet.
import ".."

ShellWindow { place: "customers"; steps: ["click Add customer", "fill Phone: 98", "fill Map location: behind the temple", "press Return"] }
