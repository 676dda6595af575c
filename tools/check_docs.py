#!/usr/bin/env python3
"""Checks that the documents' links and the sources that they name exist, and that docs/architecture.md names every page and
source folder."""
import pathlib
import re
import sys

ROOT = pathlib.Path(__file__).resolve().parent.parent
INDEX = ROOT / "docs/architecture.md"
MAPPED = ("engine", "game", "server")


def anchors_of(page):
    headings = re.findall(r"^#+ (.+)", page.read_text(encoding="utf-8"), re.MULTILINE)
    return {re.sub(r"[^\w -]", "", heading).lower().replace(" ", "-") for heading in headings}


def broken_links(page):
    prose = re.sub(r"```.*?```|`[^`\n]+`", "", page.read_text(encoding="utf-8"), flags=re.DOTALL)
    for file, anchor in re.findall(r"\]\((?!https?:)([^)#]*)#?([^)]*)\)", prose):
        target = page.parent / file if file else page
        if not target.exists():
            yield f"{page.name} links to {file}, which doesn't exist"
        elif anchor and anchor not in anchors_of(target):
            yield f"{page.name} links to {target.name}#{anchor}, which is no heading"


def missing_sources(page, sources):
    """A page may leave out the folders above a source."""
    for name in re.findall(r"(?<![\w./-])[\w/-]+\.(?:h|cpp|py|play)\b", page.read_text(encoding="utf-8")):
        if not any(f"/{source}".endswith(f"/{name}") for source in sources):
            yield f"{page.name} names {name}, which doesn't exist"


def mapped_folders():
    """The first block of the index: a line begins with a folder, indented by two for each folder above it."""
    path = []
    for indent, name in re.findall(r"^( *)(\w+)/", INDEX.read_text(encoding="utf-8").split("```")[1], re.MULTILINE):
        path[len(indent) // 2:] = [name]
        yield "/".join(path)


def map_faults():
    mapped = set(mapped_folders())
    yield from (f"the map in {INDEX.name} has {folder}/, which doesn't exist"
                for folder in sorted(mapped) if not (ROOT / folder).is_dir())
    # Where the map names a folder's children, it names them all.
    parents = {folder.rpartition("/")[0] for folder in mapped if folder.startswith(MAPPED)} - {""}
    for parent in sorted(parents):
        children = {f"{parent}/{file.relative_to(ROOT / parent).parts[0]}" for file in (ROOT / parent).glob("*/**/*.*")}
        yield from (f"the map in {INDEX.name} lacks {child}/" for child in sorted(children - mapped))


def main():
    pages = sorted(INDEX.parent.glob("*.md"))
    sources = [file.relative_to(ROOT) for folder in (*MAPPED, "tests", "tools") for file in (ROOT / folder).rglob("*.*")]
    faults = [fault for page in [ROOT / "README.md", ROOT / "CONTRIBUTING.md", *pages]
              for fault in (*broken_links(page), *missing_sources(page, sources))]
    faults += [f"{INDEX.name} doesn't link to {page.name}"
               for page in pages if page != INDEX and f"]({page.name})" not in INDEX.read_text(encoding="utf-8")]
    faults += map_faults()
    print("\n".join(faults) or f"{len(pages)} pages are in order.")
    return 1 if faults else 0


if __name__ == "__main__":
    sys.exit(main())
