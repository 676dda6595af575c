#!/usr/bin/env python3
"""Checks that every text key and setting which the code or a template spells out exists, also where no test meets it."""
import pathlib
import re
import sys

from check_tables import TEXT, Content, read_files

ROOT = pathlib.Path(__file__).resolve().parent.parent
# A key that something is appended to is only the beginning of one.
KEY_IN_CODE = re.compile(r'(?:"((?:UI|LS)\d+)"|(?:Translations::text|FillText|setKey|ShowAlertKey)\("(\w+)")(?! \+)')
KEY_IN_TEMPLATE = re.compile(r"\+ Label .*?\bkey=(\w+)()")
SETTING_IN_CODE = re.compile(r'\b(?:GetSetting\w*(?:<\w+>)?|setting\w*)\("(\w+)"()')


def spelled_keys(folder, suffixes, pattern):
    for path in sorted((ROOT / folder).rglob("*")):
        if path.suffix in suffixes:
            for number, line in enumerate(path.read_text(encoding="utf-8").splitlines(), 1):
                for found in pattern.finditer(line):
                    if not line[:found.start()].endswith("concat(") and "//" not in line[:found.start()]:
                        yield f"{path.relative_to(ROOT)}:{number}", found[1] or found[2]


def main():
    content, code = Content(read_files()), (".h", ".cpp")
    texts = [*spelled_keys("game", code, KEY_IN_CODE), *spelled_keys("content", (".tree", ".scene"), KEY_IN_TEMPLATE)]
    settings = [*spelled_keys("game", code, SETTING_IN_CODE), *spelled_keys("server", code, SETTING_IN_CODE)]
    faults = [f"{place}: there is no text {key}" for place, key in texts if key not in content.keys[TEXT]]
    faults += [f"{place}: there is no setting {key}" for place, key in settings if key not in content.settings]
    print("\n".join(faults) or f"{len(texts)} uses of text keys and {len(settings)} of settings are in order.")
    return 1 if faults else 0


if __name__ == "__main__":
    sys.exit(main())
