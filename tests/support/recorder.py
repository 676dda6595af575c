"""A web server that shares no code with the game: it writes down what it is sent, and answers as it is told.

recorder.py FOLDER [tls]: the port goes to FOLDER/port, each request to a line of FOLDER/record.log, and the reply comes
from FOLDER/reply.json. With "tls" it speaks https under a certificate that nobody has signed.
"""
import http.server
import json
import pathlib
import socket
import ssl
import subprocess
import sys
import time
import urllib.parse

folder = pathlib.Path(sys.argv[1])


class Recorder(http.server.BaseHTTPRequestHandler):
    def answer(self):
        body = self.rfile.read(int(self.headers.get("Content-Length", 0))).decode()
        form = urllib.parse.parse_qsl(body, keep_blank_values=True)
        entry = {"method": self.command, "target": self.path, "headers": dict(self.headers), "form": form}
        with open(folder / "record.log", "a") as log:
            print(json.dumps(entry), file=log)

        reply = json.loads((folder / "reply.json").read_text())
        content = reply["body"].encode()
        self.send_response_only(reply["status"])
        for name, value in reply["headers"]:
            self.send_header(name, value)
        if reply.get("trickles"):
            return self.trickle(content)
        self.send_header("Content-Length", len(content))
        self.end_headers()
        self.wfile.write(content)

    def trickle(self, content):
        """Sends a byte whenever the file "permit" appears."""
        (folder / "trickling").touch()
        self.send_header("X-Held-Seconds", "1e9")  # hand-driven frames don't wait for the rest
        self.end_headers()
        for byte in content:
            while not (folder / "permit").exists():
                time.sleep(0.001)
            self.wfile.write(bytes([byte]))
            (folder / "permit").unlink()
        self.connection.shutdown(socket.SHUT_WR)
        (folder / "trickling").unlink()

    do_GET = do_POST = do_PUT = answer


server = http.server.HTTPServer(("127.0.0.1", 0), Recorder)
if sys.argv[2:] == ["tls"]:
    subprocess.run("openssl req -x509 -newkey ed25519 -nodes -subj /CN=127.0.0.1 -keyout key.pem -out cert.pem".split(),
                   cwd=folder, check=True, capture_output=True)
    context = ssl.SSLContext(ssl.PROTOCOL_TLS_SERVER)
    context.load_cert_chain(folder / "cert.pem", folder / "key.pem")
    server.socket = context.wrap_socket(server.socket, server_side=True)
(folder / "port.new").write_text(str(server.server_port))
(folder / "port.new").rename(folder / "port")
server.serve_forever()
