#!/usr/bin/env python3
"""Checks the layout of all sources with the one version of clang-format that we use. --fix lays them out anew."""
import pathlib
import subprocess
import sys

ROOT = pathlib.Path(__file__).resolve().parent.parent
SOURCES = [path for folder in ("engine", "game", "server", "tests", "tools") for path in sorted((ROOT / folder).rglob("*"))
           if path.suffix in (".h", ".cpp")]
MODE = ["-i"] if "--fix" in sys.argv else ["--dry-run", "--Werror", "--ferror-limit=1"]

status = subprocess.run(["clang-format-19", *MODE, *SOURCES], check=False).returncode
print("Run tools/check_format.py --fix." if status else f"{len(SOURCES)} files are laid out well.")
sys.exit(status)
