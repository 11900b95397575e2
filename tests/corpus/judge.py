#!/usr/bin/env python3
"""Compares the results of a conversion with what they were made from.

    judge.py QUESTION BEFORE AFTER     one line for each fault; QUESTION names one of the functions below

Files that belong together have the same name in both folders.
"""

import collections
import concurrent.futures
import email
import glob
import pathlib
import re
import subprocess
import sys
import urllib.parse
import xml.etree.ElementTree as ElementTree
import zipfile

sys.path.insert(0, str(pathlib.Path(__file__).parents[1]))
from package import Package, faults, paragraphs


def copies(before, after):
    if before.read_bytes() != after.read_bytes():
        yield "differs from its source"


def packages(before, after):
    old, new = contents(before), contents(after)
    yield from (f"{name} differs" for name in sorted(old.keys() | new.keys()) if old.get(name) != new.get(name))


def additions(before, after):
    added = ["An added text", "An added link"]
    old, new = Package(before), Package(after)
    mainPart = new.mainPart()
    oldTexts, newTexts = ([element.text for element in package.trees[mainPart].iter("w:t")] for package in (old, new))
    if [text for text in newTexts if text not in added] != oldTexts:
        yield "the document's own text has changed"
    if "\n\n".join(added) not in plainText("docx", after):
        yield "pandoc doesn't show the additions"
    yield from run(["xmllint", "--noout", "--huge", "-"], new.files[mainPart]).stderr.decode().splitlines()


def documents(before, after):
    if before.suffix == ".docx":
        return
    package = Package(after)
    yield from faults(package)
    written = "".join("".join(paragraphs(package, skipContents=True)).split())
    if before.suffix == ".fb2":
        bodies = ElementTree.parse(before).getroot().iterfind("{*}body")
        if not written.endswith("".join("".join("".join(body.itertext()) for body in bodies).split())):
            yield "words of the book are missing"
    elif before.suffix == ".epub":
        # Among pandoc's words are the alternative texts of pictures, which stand in the markup.
        words = set(re.findall(r'Str\s+"([A-Za-z]{5,})"', run(["pandoc", "-t", "native", before]).stdout.decode()))
        everything = (written + package.files[package.mainPart()].decode()).lower()
        yield from (f'"{word}" is missing' for word in words if word.lower() not in everything)
    elif before.suffix == ".xps":
        yield from (f'"{word}" is missing' for word in pageText(before).split() if word not in written)
    else:
        # Pandoc reads Western letters only and shows the numbers of lists, "iii" at most.
        words = set(re.findall("[A-Za-z]{5,}", plainText("rtf", before)))
        yield from (f'"{word}" is missing' for word in words if word not in written)


def pictures(before, after):
    package = Package(before)
    named = {picture for part in package.files for picture in package.byType(part, "image")}
    if sorted(file.read_bytes() for file in after.iterdir()) != sorted(package.files[name] for name in named):
        yield f"other pictures than {sorted(named)}"


def words(before, after):
    old, new = (collections.Counter(re.findall(r"\w+", "\n".join(paragraphs(Package(file)))))
                for file in (before, after))
    yield from (f'"{word}" is lost' for word in old - new)


def pages(before, after, decodesPictures=True):
    check = run(["qpdf", "--check", "--show-npages", after])
    if check.returncode != 0:
        yield f"qpdf finds faults: {check.stderr.decode()}"
        return
    expected = min(int(check.stdout.split()[-1]), 3)
    painted = list(after.parent.glob(glob.escape(after.name) + "*.png"))
    if len(painted) != expected:
        yield f"{len(painted)} pictures instead of {expected}"
    if decodesPictures:
        yield from run(["identify", "-regard-warnings", "-format", "%#", *painted]).stderr.decode().splitlines()


def pdfs(before, after):
    yield from pages(before, after, decodesPictures=False)
    for picture in pathlib.Path(f"{after}.pictures").iterdir():
        if {".bmp": b"BM", ".jpg": b"\xFF\xD8"}[picture.suffix] not in picture.read_bytes()[:1024]:
            yield f"{picture.name} is no picture"


def markup(before, after):
    """The book, and beside it the page and its archive."""
    page = pathlib.Path(f"{after}.html")
    check = run(["xmllint", "--noout", "--huge", page])
    yield from check.stderr.decode().splitlines()
    if check.returncode == 0:
        images = ElementTree.parse(page).iterfind(".//{*}img")
        shown = {(page.parent / urllib.parse.unquote(image.get("src"))).read_bytes() for image in images}
        _, *packed = email.message_from_bytes(pathlib.Path(f"{after}.mht").read_bytes()).get_payload()
        if sorted(part.get_payload(decode=True) for part in packed) != sorted(shown):
            yield "the archive has other pictures than the page"
    chapter = contents(after)["OPS/Chapter1.html"]
    yield from run(["xmllint", "--noout", "--huge", "--valid", "--nonet", "-"], chapter).stderr.decode().splitlines()
    if run(["pandoc", "-f", "epub", "-t", "json", after]).returncode != 0:
        yield "pandoc can't read the book"


def rebuilt(before, after):
    yield from faults(Package(after))
    pathlib.Path(f"{after}.txt").read_text("utf-8")
    yield from run(["xmllint", "--noout", "--huge", f"{after}.html"]).stderr.decode().splitlines()


def texts(before, after):
    yield from rebuilt(before, after)
    # Words of a few letters may be parts of others, and a hyphen may have parted one.
    shown = pageText(before)
    words = set(re.findall("[A-Za-z]{5,}", shown))
    found = {form: plainText(form, f"{after}.{form}") for form in ("rtf", "html", "epub")}
    found |= {"docx": plainText("docx", after), "txt": pathlib.Path(f"{after}.txt").read_text("utf-8")}
    for form, text in found.items():
        letters = re.sub("[^A-Za-z]", "", text)
        if missing := sorted(word for word in words if word not in letters):
            yield f"{form} lacks {missing}"


def contents(file):
    with zipfile.ZipFile(file) as archive:
        return {name: archive.read(name) for name in archive.namelist() if not name.endswith("/")}


def run(command, text=None):
    return subprocess.run(command, input=text, capture_output=True)


def plainText(form, file):
    return run(["pandoc", "-f", form, "-t", "plain", "--wrap=none", file]).stdout.decode()


def pageText(file):
    return run(["mutool", "draw", "-q", "-F", "text", file, "1-3"]).stdout.decode()


def isConvertible(question, source):
    """Whether others can read the file, and we have a road for it; None for a file that may go either way."""
    if question == "texts":
        return source.suffix != ".docx"
    if question in ("pdfs", "rebuilt"):
        check = run(["qpdf", "--show-encryption", "--show-npages", source])
        return check.returncode == 0 and not re.search(rb"^(R = [56]|0)$|Incorrect", check.stdout, re.MULTILINE) or None
    if source.suffix in {".fb2", ".txt"} or source.read_bytes().startswith(b"{\\rtf"):
        return True
    if question == "copies" and source.suffix == ".pdf":
        return bool(re.search(rb"%PDF-\d", source.read_bytes()[:1024]))
    try:
        with zipfile.ZipFile(source) as archive:
            return question == "copies" or archive.testzip() is None  # a copy doesn't see a wrong checksum
    except zipfile.BadZipFile:
        return False


def examine(question, source, result):
    if isConvertible(question, source) not in (result.exists(), None):
        return ["converted, though damaged" if result.exists() else "not converted"]
    return list(globals()[question](source, result)) if result.exists() else []


def main():
    question, before, after = sys.argv[1], pathlib.Path(sys.argv[2]), pathlib.Path(sys.argv[3])
    sys.setrecursionlimit(20_000)
    sources = sorted(file for file in before.rglob("*") if file.is_file())
    with concurrent.futures.ProcessPoolExecutor() as pool:
        answers = {source.name: pool.submit(examine, question, source, after / source.name) for source in sources}
        for name, answer in answers.items():
            for fault in answer.result():
                print(f"{name}: {fault}")


if __name__ == "__main__":
    main()
