#!/usr/bin/env python3
"""Checks that every asset which the code spells out is in content/. Most that are missing would be passed over in silence."""
import re
import sys

from check_text_keys import ROOT

PATH_IN_CODE = re.compile(r'"((?:Fight|Material|Model|Scene|SFX|Shaders?|Sound|Textures?|UILocal)/[\w/]*\w)"')


def main():
    content = ROOT / "content"
    # The lookup ignores case, and the code may append to a path: so a file need only begin with it.
    files = "".join(f"\n{path.relative_to(content)}" for path in content.rglob("*")).lower()
    uses = [(f"{source.relative_to(ROOT)}:{number}", path)
            for source in sorted((ROOT / "game").rglob("*.[hc]*"))
            for number, line in enumerate(source.read_text(encoding="utf-8").splitlines(), 1)
            for path in PATH_IN_CODE.findall(line.split("//")[0])]
    faults = [f"{place}: there is no asset {path}" for place, path in uses if f"\n{path.lower()}" not in files]
    print("\n".join(faults) or f"{len(uses)} paths in the code lead to assets.")
    return 1 if faults else 0


if __name__ == "__main__":
    sys.exit(main())
