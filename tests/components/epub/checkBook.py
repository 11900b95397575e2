#!/usr/bin/env python3
"""checkBook.py BOOK: opens a book as a reading program does, tells what it finds, and stops at the first fault."""

import hashlib
import itertools
import pathlib
import subprocess
import sys
import uuid
import xml.etree.ElementTree as ElementTree
import zipfile

book = zipfile.ZipFile(sys.argv[1])


def tree(name):
    return ElementTree.fromstring(book.read(name))


def output(*command, text=None):
    return subprocess.run(command, input=text, stdout=subprocess.PIPE, check=True).stdout.decode()


def recovered(font, method, identifier):
    key, length = {"plain": (b"", 0),
                   "http://ns.adobe.com/pdf/enc#RC": (uuid.UUID(identifier).bytes, 1024),
                   "http://www.idpf.org/2008/embedding": (hashlib.sha1(identifier.encode()).digest(), 1040)}[method]
    return bytes(a ^ b for a, b in zip(font[:length], itertools.cycle(key))) + font[length:]


def isInstalled(name, font):
    return any(file.read_bytes() == font for file in pathlib.Path("/usr/share/fonts").rglob(name))


assert pathlib.Path(sys.argv[1]).read_bytes()[30:58] == b"mimetypeapplication/epub+zip"
package = tree(tree("META-INF/container.xml").find(".//{*}rootfile").get("full-path"))
items = {item.get("id"): item.get("href") for item in package.iterfind("{*}manifest/{*}item")}
content = [name.removeprefix("OPS/") for name in book.namelist() if name.startswith("OPS/")]
assert sorted([*items.values(), "content.opf"]) == sorted(content), "the manifest doesn't list each file once"

identifier = package.findtext(".//{*}identifier")
assert uuid.UUID(identifier).version == 4 and uuid.UUID(identifier).urn == identifier
contents = tree("OPS/" + items[package.find("{*}spine").get("toc")])
assert contents.find(".//{*}meta[@name='dtb:uid']").get("content") == identifier

spine = [items[reference.get("idref")] for reference in package.iterfind("{*}spine/{*}itemref")]
for href in spine:
    assert all(picture.get("alt") is not None and picture.get("src") in content
               for picture in tree("OPS/" + href).iterfind(".//{*}img"))
for point in contents.iterfind(".//{*}content"):
    output("xmllint", "--valid", "--nonet", "--noout", "-", text=book.read("OPS/" + point.get("src")))

print(*(package.findtext(".//{*}" + name) for name in ("title", "creator", "language")), sep=" | ")
print("spine:", *spine)
print("contents:", ", ".join(label.text for label in contents.iterfind(".//{*}navLabel/{*}text")))

encrypted = tree("META-INF/encryption.xml") if "META-INF/encryption.xml" in book.namelist() else []
methods = {data.find(".//{*}CipherReference").get("URI"): data.find("{*}EncryptionMethod").get("Algorithm")
           for data in encrypted}
assert len(methods) == len(encrypted), "a font is listed twice"
for href in (href for href in items.values() if href.startswith("fonts/")):
    method = methods.get("OPS/" + href, "plain")
    font = recovered(book.read("OPS/" + href), method, identifier)
    print(f"{href}: {method},", "as installed" if isInstalled(href.removeprefix("fonts/"), font) else "damaged")
